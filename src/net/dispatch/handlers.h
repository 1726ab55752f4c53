#pragma once

class Message;

// The handlers of the command table, by the file that they live in. Each reads its message in wire order.
using Handler = void(Message&);

// client.cpp
Handler onPingA, onPingB, onInputForm, onShowRegisterForm, onSwitchServer, onLoginWait, onQuickAccount,
    onRelogin, onServerData, onImageSource, onAdIds, onWorldNotice, onAutomationNotice, onTransportNow,
    onWorldFlag, onMapEventState;

// game_data.cpp
Handler onGameData;

// ground_items.cpp
Handler onItemDrop, onItemRemove, onMeDropItem, onCharDropItem, onCharPickItem, onMePickItem, onMeGainPower,
    onMeBonusGold, onMeGainGold;

// images.cpp
Handler onBgItemTemplates, onBgItemData, onSmallImage, onEffectData, onMobTemplateSprite, onImageByName;

// login.cpp
Handler onServerLink, onServerDialog, onServerInfo, onCharList, onRegisterResult, onOpenCreateChar;

// map_entry.cpp
Handler onMapInfo;

// not_map.cpp
Handler onNotMap;

// resources.cpp
Handler onResource, onClientType, onOpenServerList, onSmallImageChecks, onBgItemChecks, onTileTypes;
