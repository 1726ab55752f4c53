#pragma once

class Message;

// The handlers of the command table, by the file that they live in. Each reads its message in wire order.
using Handler = void(Message&);

// bags.cpp
Handler onBodyList, onBagList, onBoxList;

// bosses.cpp
Handler onBossAAction, onBossBcAction, onSpecialCharAttack, onSpecialCharState;

// cards.cpp
Handler onRadarCards, onLuckyWheel, onLuckyDraw;

// char_death.cpp
Handler onCharDie, onMeDie, onMeLive, onCharReviveAt;

// char_states.cpp
Handler onSkillHold, onCharTimedEffect, onCharScale, onCharJumpTo, onFusion, onTransform, onCharBackPart,
    onCharClanId, onMapEffect;

// clans.cpp
Handler onClanInfo, onClanMemberUpdate, onClanMessage, onClanMembers, onClanSearch, onClanSetup,
    onClanIconImage, onBackPartImage;

// client.cpp
Handler onPingA, onPingB, onInputForm, onServerData, onImageSource, onAdIds;

// combat.cpp
Handler onPlayerAttackNMobs, onPlayerAttackNP, onPlayerAttackPlayers, onCharHpChange, onPetAttackMob,
    onCuuSatStart, onCuuSatTarget, onClearCuuSat;

// followers.cpp
Handler onPetInfo, onPetBaseStats, onPartnerInfo, onCompanionMob, onCharFollower;

// game_data.cpp
Handler onGameData;

// ground_items.cpp
Handler onItemDrop, onItemRemove, onMeDropItem, onCharDropItem, onCharPickItem, onMePickItem;

// images.cpp
Handler onBgItemTemplates, onBgItemData, onSmallImage, onEffectData, onMobTemplateSprite, onImageByName;

// login.cpp
Handler onServerLink, onServerDialog, onServerInfo, onCharList, onRegisterResult, onOpenCreateChar,
    onShowRegisterForm, onSwitchServer, onLoginWait, onQuickAccount, onRelogin;
void lockServerList();  // when its server, which has accepted the login, asked for that

// map_chars.cpp
Handler onCharAdd, onCharRemove, onCharMove, onGotoPlayer, onChat, onResetPoint, onMoveFast, onShipTravel,
    onMapChangeWait;

// map_entry.cpp
Handler onMapInfo;

// map_mobs.cpp
Handler onMobLive, onMobDie, onMobAttackMe, onMobAttackChar, onMobHp, onMobMiss, onMobToItem, onMobHold,
    onMobHold2, onMobFreeze, onMobMaxHp, onMobBossLevel, onMobImage;

// not_map.cpp
Handler onNotMap;

// notices.cpp
Handler onServerInfoLine, onChatLine, onWorldNotice, onAutomationNotice, onNewsList, onOpenUizone,
    onWorldReset, onBattleInfo, onIntrinsicInfo;

// own_values.cpp
Handler onPlayerPoints, onMeGainPower, onMeBonusGold, onMeGainGold, onMeGoldChange, onLevelCaptions,
    onActivityPoints, onMaxStamina, onStamina, onMyRank, onMyProgressBar, onShopItem;

// panel_lists.cpp
Handler onFriend, onEnemy, onPanelText, onGetGems, onMapTransport, onPlayerView;

// resources.cpp
Handler onResource, onClientType, onOpenServerList, onSmallImageChecks, onBgItemChecks, onTileTypes;

// scene.cpp
Handler onSummon, onCaptchaChar, onNpcVisible, onTransportNow, onMapEventState;

// shop.cpp
Handler onShopOpen, onShopPage, onUseItem, onItemDetail;

// skills.cpp
Handler onSkillShortcuts, onSkillCooldowns;

// special_skills.cpp
Handler onSpecialSkill;

// state.cpp
Handler onMiscState, onWorldFlag, onItemTimer, onIconTimer, onMenuExtra, onNpcAura, onNpcAvatars, onMagicTree,
    onFlagState;

// sub_commands.cpp
Handler onSubCommand;

// talks.cpp
Handler onNpcSay, onNpcSayOptions, onNpcBubble, onOpenUiMenu, onServerMenu, onServerMenuOne, onInputPrompt,
    onPanelConfirm, onNpcPopup, onPlayerInvite, onYesNoQuestion, onServerConfirm;

// tasks.cpp
Handler onTaskGet, onTaskNext, onTaskUpdate, onHuntTaskAdd, onHuntTaskProgress;

// trade.cpp
Handler onTrade, onCombine;
