using static Vantor.GameUpdateType;

namespace Vantor;

/// <summary>Applies the changes of the wallet, the inventory, the status and the managers from an answer of the server.</summary>
sealed class PlayerGameUpdates : IGameUpdates
{
    public Dictionary<GameUpdateType, IGameUpdateData> All => new()
    {
        [Wallet] = new GameUpdate<PlayerWalletData>(static answer => answer.playerWallet,
            static (player, wallet) => player.playerWallet.UpdateValues(wallet), CheckWallet),
        [Inventory] = new GameUpdate<PlayerInventoryData>(static answer => answer.playerInventory,
            static (player, inventory) => player.playerInventory.UpdateValues(inventory),
            static (player, inventory, _) => player.playerInventory.CheckChanges(inventory)),
        [Status] = new GameUpdate<PlayerStatusData>(static answer => answer.playerStatus,
            static (player, status) => player.playerStatus.UpdateValues(status), CheckStatus),
        [Buffs] = new GameUpdate<PlayerBuffs>(static answer => answer.playerBuffs, static (player, buffs) => player.playerBuffs.UpdateValues(buffs),
            static (player, buffs, _) => player.playerBuffs.CheckChanges(buffs)),
    };

    /// <summary>Shows what has changed in the wallet. Energy and tickets that have refilled by themselves are left out, because they are no reward.</summary>
    static void CheckWallet(PlayerData player, PlayerWalletData wallet, GameResponseBase answer)
    {
        var economy = DataContainers.Get<SettingsEconomyConfigScriptable>().Data;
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
        // the next refill can be earlier than before if the computer's clock was set back
        if (amount < limit && newNext > next)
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
}
