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
    static void CheckWallet(PlayerData player, PlayerWalletData wallet, GameResponseBase answer)
    {
        var economy = GameData.EconomySettings;
        var current = player.playerWallet;
        AddRefilledAmounts(ref wallet.energy, ref wallet.nextWinEnergy, ref current.energy, current.nextWinEnergy,
            economy.GetEnergyLimits(player.playerStatus.level), economy.secondsToWinEnergy);
        AddRefilledAmounts(ref wallet.busTicket, ref wallet.nextWinTicket, ref current.busTicket,
            current.nextWinTicket, economy.ticketLimits, economy.secondsToWinTicket);
        current.CheckChanges(wallet);
    }

    static void AddRefilledAmounts(ref int newAmount, ref DateTime? newNextRefill, ref int amount, DateTime? nextRefill, int limit, int secondsPerUnit)
    {
        if (newNextRefill is null || nextRefill is null || secondsPerUnit <= 0)
            return;

        if (newNextRefill <= GameTimeController.GetServerCurrentTime() && newAmount < limit)
            (newAmount, newNextRefill) = (newAmount + 1, newNextRefill.Value.AddSeconds(secondsPerUnit));

        // compares the times, because the next refill can be earlier than before if the computer's clock was set back
        if (amount < limit && newNextRefill > nextRefill)
            amount = Math.Min(limit, amount + (int)MathF.Round((float)(newNextRefill.Value - nextRefill.Value).TotalSeconds / secondsPerUnit));
    }

    static void CheckStatus(PlayerData player, PlayerStatusData status, GameResponseBase answer)
    {
        var current = player.playerStatus;
        if (status.level > current.level)
            Send(new TriggerLevelUpFeedback(status.level, current.level, answer.rewardsData ?? []));
        if (status.highestLevelNetworth > current.highestLevelNetworth && status.highestLevelNetworth == status.levelNetworth)
            Send(new TriggerNetworthLevelUpFeedback(status.levelNetworth, current.levelNetworth));
        current.CheckChanges(status);
    }
}
