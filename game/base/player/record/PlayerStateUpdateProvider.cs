using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Updates the player's wallet, inventory, status and managers with the data of a server response.</summary>
sealed class PlayerStateUpdateProvider : IGameStateUpdateProvider
{
    public Dictionary<GameUpdateType, IGameUpdateData> StateUpdatersByType => new()
    {
        [Wallet] = new GameStateUpdater<PlayerWalletData>(static answer => answer.playerWallet,
            static (player, wallet) => player.playerWallet.UpdateValues(wallet), CheckWallet),
        [Inventory] = new GameStateUpdater<PlayerInventoryData>(static answer => answer.playerInventory,
            static (player, inventory) => player.playerInventory.UpdateValues(inventory),
            static (player, inventory, _) => player.playerInventory.CheckChanges(inventory)),
        [Status] = new GameStateUpdater<PlayerStatusData>(static answer => answer.playerStatus,
            static (player, status) => player.playerStatus.UpdateValues(status), CheckStatus),
        [Buffs] = new GameStateUpdater<PlayerBuffs>(static answer => answer.playerBuffs, static (player, buffs) => player.playerBuffs.UpdateValues(buffs),
            static (player, buffs, _) => player.playerBuffs.CheckChanges(buffs)),
    };

    /// <summary>
    /// Shows the changes in the wallet, for example as rewards that fly over the screen. Energy and tickets that have refilled over time aren't shown as
    /// rewards.
    /// </summary>
    static void CheckWallet(PlayerData player, PlayerWalletData newWallet, GameResponseBase response)
    {
        var economy = GameData.EconomySettings;
        var wallet = player.playerWallet;
        var energyLimit = economy.GetEnergyLimits(player.playerStatus.level);
        AddRefilledUnits(ref wallet.energy, wallet.nextWinEnergy, ref newWallet.energy, ref newWallet.nextWinEnergy,
            energyLimit, economy.secondsToWinEnergy);
        AddRefilledUnits(ref wallet.busTicket, wallet.nextWinTicket, ref newWallet.busTicket, ref newWallet.nextWinTicket,
            economy.ticketLimits, economy.secondsToWinTicket);

        wallet.CheckChanges(newWallet);
    }

    /// <summary>
    /// Adds the units of energy or tickets that have refilled over time to the player's amount. It then only differs from the new amount by rewards and costs.
    /// </summary>
    /// <param name="newAmount">The amount in the server response. If its next unit is already due, that unit is added as well.</param>
    static void AddRefilledUnits(ref int amount, DateTime? nextRefill, ref int newAmount, ref DateTime? newNextRefill, int limit, int secondsPerUnit)
    {
        if (newNextRefill is null || nextRefill is null || secondsPerUnit <= 0)
            return;

        var isNextUnitDue = newNextRefill <= GameTimeController.GetServerCurrentTime();
        if (isNextUnitDue && newAmount < limit)
        {
            newAmount++;
            newNextRefill = newNextRefill.Value.AddSeconds(secondsPerUnit);
        }

        // each refill has moved the time of the next one. It can also be earlier than before, if the computer's clock was set back
        var secondsOfRefills = (float)(newNextRefill.Value - nextRefill.Value).TotalSeconds;
        if (secondsOfRefills > 0 && amount < limit)
        {
            var refilledUnits = (int)MathF.Round(secondsOfRefills / secondsPerUnit);
            amount = Math.Min(limit, amount + refilledUnits);
        }
    }

    /// <summary>Shows the changes in the status, and celebrates new levels.</summary>
    static void CheckStatus(PlayerData player, PlayerStatusData newStatus, GameResponseBase response)
    {
        var status = player.playerStatus;
        if (newStatus.level > status.level)
            Send(new TriggerLevelUpFeedback(newStatus.level, status.level, response.rewardsData ?? []));

        // a level that the player had lost and reaches again isn't celebrated
        var isNewHighestLevel = newStatus.highestLevelNetworth > status.highestLevelNetworth;
        if (isNewHighestLevel && newStatus.levelNetworth == newStatus.highestLevelNetworth)
            Send(new TriggerNetworthLevelUpFeedback(newStatus.levelNetworth, status.levelNetworth));

        status.CheckChanges(newStatus);
    }
}
