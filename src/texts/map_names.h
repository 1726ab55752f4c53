#pragma once

#include <array>
#include <string_view>

// The maps of the world by id, as gates and travel lists call them.
// clang-format off
inline constexpr std::array<std::string_view, 165> MAP_NAMES = {
    // 0: the travellers' land
    "Làng Sương Mai", "Đồi Cỏ Gió", "Thung lũng Lau", "Rừng Thông Đỏ", "Bãi Sỏi Trắng", "Đảo Rulo",
    "Mỏm Hải Âu",
    // 7: the marsh people's land
    "Làng Lá Sen", "Đầm Chuồn Chuồn", "Bến Bèo", "Hang Nấm Sáng", "Vườn Dương Xỉ", "Suối Ếch Xanh",
    "Rừng Đước Già",
    // 14: the tinkerers' land
    "Làng Bánh Răng", "Dốc Đinh Ốc", "Hẻm Lò Rèn", "Đồng Cối Xay", "Bãi Xe Cũ", "Thành phố Đồng Thau",
    "Cầu Xích Sắt",
    // 21: homes, stations
    "Nhà Lữ Khách", "Nhà Lá Sen", "Nhà Thợ Máy", "Trạm tàu vũ trụ", "Trạm tàu vũ trụ", "Trạm tàu vũ trụ",
    // 27: forests behind the villages
    "Rừng Tre Ngà", "Rừng Sương Tím", "Đồng Hoa Chuông", "Bờ Hồ Gương", "Đầm Rong Rêu", "Lạch Nước Ngầm",
    "Vực Cá Đèn", "Hồ Bùn Ấm", "Đồi Than Hồng", "Rừng đá", "Mỏ Đồng Xanh", "Hẻm Gió Rít",
    // 39: where newcomers choose who they are, then the ways there
    "Vách Đầu Nguồn", "Bãi Trứng Rồng Nước", "Sân Bãi Phế Liệu", "Vách Đầu Nguồn", "Bãi Trứng Rồng Nước",
    "Cổng Thành Thau",
    // 45: above the clouds
    "Đài Mây", "Bậc Thang Mây", "Chân Tháp Đá", "Đảo Trên Mây", "Phòng Tĩnh Lặng", "Vườn Trên Mây",
    "Võ đài Lá", "Võ đài Lớn",
    // 53: the grey fortress
    "Cổng Pháo Đài", "Tầng Hầm Pháo Đài", "Kho Lương", "Hành Lang Gương", "Đỉnh Pháo Đài", "Sân Pháo Đài",
    "Tường Thành Phía Đông", "Trại Lính Gác", "Bếp Lò Lớn", "Hầm Rượu",
    // 63: the red desert
    "Cồn Cát Đỏ", "Giếng Khô", "Đụn Cát Hát", "Trại Lạc Đà", "Hẻm Xương Rồng", "Cửa Sa Mạc", "Lều Thợ Săn",
    "Ốc Đảo Chà Là", "Bãi Muối", "Thành Cát Chìm", "Đồng Đá Nóng", "Khe Rắn Đồng", "Lòng Sông Cạn",
    "Tháp Gió Cát", "Rừng đá", "Hang Dơi Cát", "Chân Núi Lửa", "Miệng Núi Lửa", "Cánh Đồng Tro",
    "Suối Dung Nham", "Hẻm Khói",
    // 84: shops and halls
    "Chợ Không Gian", "Sảnh Vũ Trụ 1", "Sảnh Vũ Trụ 2", "Sảnh Vũ Trụ 3", "Sảnh Vũ Trụ 4", "Sảnh Vũ Trụ 5",
    "Sảnh Vũ Trụ 6", "Sảnh Vũ Trụ 7",
    // 92: the city to come
    "Phố Đèn Thấp", "Phố Đèn Cao", "Công Viên Kính", "95", "Đường Ray Treo", "Ga Trung Tâm", "Khu Nhà Vòm",
    "Cầu Ánh Sáng", "Bến Tàu Lơ Lửng", "101", "Quảng Trường Ngày Mai", "Tháp Đồng Hồ",
    // 104: the cold planet
    "Sân Băng", "Cánh Đồng Tuyết", "Rừng Băng Giá", "Dốc Tuyết Lở", "Hồ Đóng Băng", "Bến Băng", "Hang Gấu Trắng",
    "Rừng Dưới Tháp", "Nhà Kính Bỏ Hoang", "Võ đài Lớn", "Tầng 1 Tháp Nghiêng", "Tầng 2 Tháp Nghiêng",
    "Vườn Trên Mây", "Tầng 3 Tháp Nghiêng", "Tầng 4 Tháp Nghiêng", "Tầng 5 Tháp Nghiêng",
    "Phòng Máy Tháp Nghiêng", "Võ đài Lá",
    // 122: the five peaks, then places for a day
    "Ngũ Hành Sơn", "Ngũ Hành Sơn", "Ngũ Hành Sơn", "Thung Lũng Vọng", "Đảo Hai Mặt Trăng",
    "Tầng 1 Tháp Nghiêng", "Đỉnh Tháp Nghiêng", "Võ đài Lớn", "Võ đài Sao", "Rừng Thì Thầm", "Đồng Đom Đóm",
    "Hồ Thì Thầm", "Đường Hầm Pha Lê", "Động Cướp Biển", "Hang Bạch Tuộc", "Động Kho Báu", "Cảng Bỏ Quên",
    "Trạm Dừng Xa", "Vành Đai Đá", "Lối Mê Cung", "Lối Mê Cung", "Lối Mê Cung", "Cổng Mê Cung", "Sân Hội Bang",
    "Nhà Hội Bang", "Bãi Khí Cầu", "Đỉnh Khí Cầu", "Đảo Hai Mặt Trăng", "Kho Bong Bóng", "Rặng Khí Cầu",
    "Dây Cáp Treo", "Sân Tập Bang", "Đền Nước", "Đền Gió", "Đền Đất", "Đền Lửa", "Đền Kim", "Sân Đền",
    "Bờ Biển Lạ", "Rạn San Hô", "Vịnh Sứa", "Đáy Vịnh", "Trường Đua",
};
// clang-format on

// Where the races come from, by race.
inline constexpr std::array<std::string_view, 3> PLANETS = {"Trái Đất", "Olvren", "Tekkar"};
