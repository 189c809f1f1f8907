using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>How one block of an answer finds its way into the player record.</summary>
interface IGameUpdateData
{
    bool IsIn(GameResponseBase response);

    /// <summary>Tells of the differences, before they are taken over.</summary>
    void CheckChanges(GameResponseBase response);

    void Update(GameResponseBase response);
}

/// <param name="find">The block in an answer; null when the answer has none.</param>
sealed class GameUpdate<T>(
    Func<GameResponseBase, T?> find,
    Action<PlayerData, T> update,
    Action<PlayerData, T, GameResponseBase>? checkChanges = null) : IGameUpdateData where T : class
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public bool IsIn(GameResponseBase response) => find(response) is not null;

    public void CheckChanges(GameResponseBase response) => checkChanges?.Invoke(Player, find(response)!, response);

    public void Update(GameResponseBase response) => update(Player, find(response)!);
}

static class GameUpdates
{
    public static Dictionary<GameUpdateType, IGameUpdateData> Create() => new()
    {
        [Wallet] = new GameUpdate<PlayerWalletData>(static answer => answer.playerWallet,
            static (player, wallet) => player.playerWallet.UpdateValues(wallet), CheckWallet),
        [Inventory] = new GameUpdate<PlayerInventoryData>(static answer => answer.playerInventory,
            static (player, inventory) => player.playerInventory.UpdateValues(inventory),
            static (player, inventory, _) => player.playerInventory.CheckChanges(inventory)),
        [Status] = new GameUpdate<PlayerStatusData>(static answer => answer.playerStatus,
            static (player, status) => player.playerStatus.UpdateValues(status), CheckStatus),
        [ServerTime] = new GameUpdate<object>(static answer => answer.serverTime,
            static (_, time) => GameTimeController.SetServerCurrentTime((DateTime)time)),
        [HaulShop] = new GameUpdate<PlayerHaulShopData>(static answer => answer.playerHaulShop, static (player, shop) => player.playerHaulShop.UpdateValues(shop)),
        [Extras] = new GameUpdate<ExtrasData>(static answer => answer.extras, static (player, extras) => player.extras = extras),
        [AdControl] = new GameUpdate<RewardedAdState>(static answer => answer.playerAdControl, static (_, state) => Containers.Get<RuntimeAdsStateScriptable>().Data.UpdateAdState(state)),
        [Mission] = new GameUpdate<PlayerMissionData>(static answer => answer.playerMission, static (player, mission) => player.playerMission = mission,
            static (player, mission, _) => player.playerMission.CheckChanges(mission)),
        // the answer tells of the player's own skins, also during a visit
        [Skins] = new GameUpdate<PlayerSkinsData>(static answer => answer.playerSkins, static (player, skins) => player.playerSkins = skins),
        [ChangedAuctions] = new GameUpdate<List<AuctionData>>(static answer => answer.changedAuctionData,
            static (player, changed) => player.playerGameplayData.SetAuctionData(changed)),
        [Buffs] = new GameUpdate<PlayerBuffs>(static answer => answer.playerBuffs, static (player, buffs) => player.playerBuffs.UpdateValues(buffs),
            static (player, buffs, _) => player.playerBuffs.CheckChanges(buffs)),
        [Tasks] = new GameUpdate<GameResponseBase>(static answer => answer.playerTasks is null && answer.changedPlayerTasks is null ? null : answer, UpdateTasks,
            static (player, answer, _) => player.playerTasks.CheckChanges(answer.playerTasks ?? player.playerTasks)),
        [SeasonPass] = new GameUpdate<PlayerSeasonPassData>(static answer => answer.playerSeasonPass, static (player, pass) => player.playerSeasonPass.UpdateValues(pass, player),
            static (player, pass, _) => player.playerSeasonPass.CheckChanges(pass)),
        [Surveys] = new GameUpdate<PlayerSurveyData>(static answer => answer.playerSurveys, static (player, surveys) => player.playerSurveys = surveys),
        [GameUpdateType.DailyTasks] = new GameUpdate<GameResponseBase>(
            static answer => answer.playerDailyTasks is null && answer.changedPlayerDailyTasks is null ? null : answer, UpdateDailyTasks,
            static (player, answer, _) => player.playerDailyTasks.CheckChanges(answer.playerDailyTasks ?? player.playerDailyTasks)),
        [GameUpdateType.BigTasks] = new GameUpdate<PlayerAuctionsBigTasksData>(static answer => answer.playerAuctionsBigTasks, static (player, tasks) => player.playerAuctionsBigTasks.UpdateValues(tasks),
            static (player, tasks, _) => player.playerAuctionsBigTasks.CheckChanges(tasks)),
    };

    /// <summary>What came back by itself since the last answer is no gain, and not shown as one.</summary>
    static void CheckWallet(PlayerData player, PlayerWalletData wallet, GameResponseBase answer)
    {
        var economy = Containers.Get<SettingsEconomyConfigScriptable>().Data;
        var own = player.playerWallet;
        Refill(ref wallet.energy, ref wallet.nextWinEnergy, ref own.energy, own.nextWinEnergy,
            economy.GetEnergyLimits(player.playerStatus.level), economy.secondsToWinEnergy);
        Refill(ref wallet.busTicket, ref wallet.nextWinTicket, ref own.busTicket, own.nextWinTicket, economy.ticketLimits, economy.secondsToWinTicket);
        own.CheckChanges(wallet);
    }

    static void Refill(ref int newAmount, ref DateTime? newNext, ref int amount, DateTime? next, int limit, int seconds)
    {
        if (newNext is null || next is null || seconds <= 0)
            return;
        if (newNext <= GameTimeController.GetServerCurrentTime() && newAmount < limit)
            (newAmount, newNext) = (newAmount + 1, newNext.Value.AddSeconds(seconds));
        if (amount < limit)
            amount = Math.Min(limit, amount + (int)MathF.Round((float)(newNext.Value - next.Value).TotalSeconds / seconds));
    }

    static void CheckStatus(PlayerData player, PlayerStatusData status, GameResponseBase answer)
    {
        var own = player.playerStatus;
        if (status.level > own.level)
            Send(new TriggerLevelUpFeedback(status.level, own.level, answer.rewardsData ?? []));
        if (status.highestLevelNetworth > own.highestLevelNetworth && status.highestLevelNetworth == status.levelNetworth)
            Send(new TriggerNetworthLevelUpFeedback(status.levelNetworth, own.levelNetworth));
        own.CheckChanges(status);
    }

    static void UpdateTasks(PlayerData player, GameResponseBase answer)
    {
        player.playerTasks = answer.playerTasks ?? player.playerTasks;
        player.playerTasks.UpdateTask(answer.changedPlayerTasks ?? []);
        Send(new OnUpdateTasks());
    }

    static void UpdateDailyTasks(PlayerData player, GameResponseBase answer)
    {
        player.playerDailyTasks = answer.playerDailyTasks ?? player.playerDailyTasks;
        player.playerDailyTasks.UpdateValues(answer.changedPlayerDailyTasks ?? []);
        Send(new OnUpdateDailyTasks());
    }
}
