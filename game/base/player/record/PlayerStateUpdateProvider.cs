using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Updates the player's wallet, inventory, status and managers with the data of a server response.</summary>
sealed class PlayerStateUpdateProvider : IGameStateUpdateProvider
{
    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [Wallet] = new GameStateUpdater<PlayerWalletData>(static answer => answer.playerWallet,
            static (player, wallet) => player.playerWallet.UpdateValues(wallet), ShowWalletChanges),
        [Inventory] = new GameStateUpdater<PlayerInventoryData>(static answer => answer.playerInventory,
            static (player, inventory) => player.playerInventory.UpdateValues(inventory),
            static (player, inventory, _) => player.playerInventory.CheckChanges(inventory)),
        [Status] = new GameStateUpdater<PlayerStatusData>(static answer => answer.playerStatus,
            static (player, status) => player.playerStatus.UpdateValues(status), ShowStatusChanges),
        [Buffs] = new GameStateUpdater<PlayerBuffs>(static answer => answer.playerBuffs, static (player, buffs) => player.playerBuffs.UpdateValues(buffs),
            static (player, buffs, _) => player.playerBuffs.CheckChanges(buffs)),
    };

    /// <summary>Shows the changes in the wallet to the player, for example as rewards that fly over the screen.</summary>
    static void ShowWalletChanges(PlayerData player, PlayerWalletData newWallet, GameResponseBase response)
    {
        var economy = GameData.EconomySettings;
        var wallet = player.playerWallet;

        // adds refilled energy and tickets first, because the player must not see them as rewards
        var energyLimit = economy.GetEnergyLimits(player.playerStatus.level);
        AddRefilledUnits(ref wallet.energy, wallet.nextWinEnergy, ref newWallet.energy, ref newWallet.nextWinEnergy,
            energyLimit, economy.secondsToWinEnergy);
        AddRefilledUnits(ref wallet.busTicket, wallet.nextWinTicket, ref newWallet.busTicket, ref newWallet.nextWinTicket,
            economy.ticketLimits, economy.secondsToWinTicket);

        // shows all differences that remain
        wallet.CheckChanges(newWallet);
    }

    /// <summary>Adds the units of energy or tickets that have refilled between two server responses to the amount of the earlier response.</summary>
    /// <param name="newAmount">The amount in the new response. If its next unit is already due, that unit is added here, too.</param>
    static void AddRefilledUnits(ref int oldAmount, DateTime? oldNextRefill, ref int newAmount, ref DateTime? newNextRefill, int limit, int secondsPerUnit)
    {
        if (newNextRefill is null || oldNextRefill is null || secondsPerUnit <= 0)
            return;

        var isNextUnitDue = newNextRefill <= GameTimeController.GetServerCurrentTime();
        if (isNextUnitDue && newAmount < limit)
        {
            newAmount++;
            newNextRefill = newNextRefill.Value.AddSeconds(secondsPerUnit);
        }

        var refilledUnits = CountRefilledUnits(oldNextRefill.Value, newNextRefill.Value, secondsPerUnit);
        if (oldAmount < limit)
            oldAmount = Math.Min(limit, oldAmount + refilledUnits);
    }

    /// <summary>Returns how many units have refilled. Each of them has moved the time of the next refill by secondsPerUnit.</summary>
    static int CountRefilledUnits(DateTime oldNextRefill, DateTime newNextRefill, int secondsPerUnit)
    {
        // negative if the computer's clock was set back
        var secondsOfRefills = (float)(newNextRefill - oldNextRefill).TotalSeconds;
        return (int)MathF.Round(MathF.Max(0, secondsOfRefills) / secondsPerUnit);
    }

    /// <summary>Shows the changes in the status, and celebrates new levels.</summary>
    static void ShowStatusChanges(PlayerData player, PlayerStatusData newStatus, GameResponseBase response)
    {
        var status = player.playerStatus;
        if (newStatus.level > status.level)
            Send(new TriggerLevelUpFeedback(newStatus.level, status.level, response.rewardsData ?? []));

        // the net-worth level can fall and rise again. It is only celebrated when the player reaches it for the first time
        var isNewHighestLevel = newStatus.highestLevelNetworth > status.highestLevelNetworth;
        if (isNewHighestLevel && newStatus.levelNetworth == newStatus.highestLevelNetworth)
            Send(new TriggerNetworthLevelUpFeedback(newStatus.levelNetworth, status.levelNetworth));

        // shows the other changes
        status.CheckChanges(newStatus);
    }
}
