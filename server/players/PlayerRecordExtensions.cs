namespace Vantor.Server;

/// <summary>Properties for the player's most used records, and methods that read or replace the whole state.</summary>
public static class PlayerRecordExtensions
{
    extension(Player player)
    {
        public PlayerInfoData Profile => player.Get<PlayerInfoData>();
        public PlayerStatusData Status => player.Get<PlayerStatusData>();
        public PlayerWalletData Wallet => player.Get<PlayerWalletData>();
        public PlayerInventoryData Inventory => player.Get<PlayerInventoryData>();
        public PlayerCityData City => player.Get<PlayerCityData>();

        /// <summary>Returns the player's main records in one object. <see cref="ReadFullState"/> also returns the others that the client needs.</summary>
        public PlayerData ReadMainRecords(DateTime now) => new()
        {
            id = player.Id,
            playerInfo = player.Profile,
            playerStatus = player.Status,
            playerWallet = player.Wallet,
            playerCity = player.City,
            playerSkins = player.Get<PlayerSkinsData>(),
            playerInventory = player.Inventory,
            playerHaulShop = player.Get<PlayerHaulShopData>(),
            playerMilestones = player.Get<PlayerMilestonesNetworthData>(),
            playerStoreData = player.Get<PlayerStoreData>(),
            playerTutorials = player.Get<PlayerTutorialData>(),
            playerGameplayData = player.Get<PlayerGameplayData>(),
            mapPinsData = new() { playerPins = player.Get<PlayerGameplayData>().mapPinsData },
            playerDailyTasks = player.Get<PlayerDailyTasksData>(),
            playerTasks = player.Get<PlayerTaskData>(),
            playerMission = player.Get<PlayerMissionData>(),
            playerBuffs = player.Get<PlayerBuffs>(),
            playerCityMaintenance = player.Get<PlayerCityMaintenanceData>(),
            playerSeasonPass = player.Get<PlayerSeasonPassData>(),
            playerSurveys = player.Get<PlayerSurveyData>(),
            playerAuctionsBigTasks = player.Get<PlayerAuctionsBigTasksData>(),
            playerScout = player.Get<RuntimeScoutData>(),
            owedLevels = player.Get<UncollectedLevelRewardsRecord>(),
            extras = player.Get<ExtrasData>(),
            serverTime = now,
        };

        /// <summary>Returns the player's complete state, as the client loads it when it starts.</summary>
        public PlayerData ReadFullState(DateTime now)
        {
            var state = player.ReadMainRecords(now);
            state.records = player.GetRecordsByStoredName(StoredRecordTypes.TypesSentWithResponses);
            return state;
        }

        /// <summary>Replaces the player's complete state. Fields that only the client uses are ignored.</summary>
        public void ReplaceFullState(PlayerData state)
        {
            // sets the records by name first, because the fields below take precedence
            player.SetRecordsByStoredName(state.records ?? []);
            player.Set(state.playerInfo);
            player.Set(state.playerStatus);
            player.Set(state.playerWallet);
            player.Set(state.playerCity);
            player.Set(state.playerSkins);
            player.Set(state.playerInventory);
            player.Set(state.playerHaulShop);
            player.Set(state.playerMilestones);
            player.Set(state.playerStoreData);
            player.Set(state.playerTutorials);
            player.Set(state.playerGameplayData);
            player.Set(state.playerDailyTasks);
            player.Set(state.playerTasks);
            player.Set(state.playerMission);
            player.Set(state.playerBuffs);
            player.Set(state.playerCityMaintenance);
            player.Set(state.playerSeasonPass);
            player.Set(state.playerSurveys);
            player.Set(state.playerAuctionsBigTasks);
            player.Set(state.playerScout);
            player.Set(state.owedLevels);
            player.Set(state.extras);
        }
    }
}
