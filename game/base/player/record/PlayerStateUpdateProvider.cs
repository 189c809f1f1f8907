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
        var energyRule = new RefillRule(economy.GetEnergyLimits(player.playerStatus.level), economy.secondsToWinEnergy);
        var ticketRule = new RefillRule(economy.ticketLimits, economy.secondsToWinTicket);

        // without this, the player would see energy and tickets that have refilled with time as rewards
        energyRule.AddRefillsToBoth(ref wallet.energy, wallet.nextWinEnergy, ref newWallet.energy, ref newWallet.nextWinEnergy);
        ticketRule.AddRefillsToBoth(ref wallet.busTicket, wallet.nextWinTicket, ref newWallet.busTicket, ref newWallet.nextWinTicket);
        wallet.CheckChanges(newWallet);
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

    /// <summary>Says how the player's energy or tickets refill with time: one unit after another, up to a limit.</summary>
    readonly record struct RefillRule(int Limit, int SecondsPerUnit)
    {
        /// <summary>Adds all units that have refilled by now to the player's old amount and to the new one from the server.</summary>
        public void AddRefillsToBoth(ref int oldAmount, DateTime? oldNextRefill, ref int newAmount, ref DateTime? newNextRefill)
        {
            // another unit may have refilled since the server sent the new amount
            if (oldNextRefill is not null)
                AddUnitIfDue(ref newAmount, ref newNextRefill);
            oldAmount = AddRefilledUnits(oldAmount, oldNextRefill, newNextRefill);
        }

        /// <summary>Adds a unit if the time of the next refill has come.</summary>
        void AddUnitIfDue(ref int amount, ref DateTime? nextRefill)
        {
            var isDue = nextRefill <= GameTimeController.GetServerCurrentTime();
            if (!isDue || amount >= Limit || SecondsPerUnit <= 0)
                return;

            amount++;
            nextRefill = nextRefill!.Value.AddSeconds(SecondsPerUnit);
        }

        /// <summary>Returns the amount with all units that have refilled between two server responses.</summary>
        /// <param name="oldNextRefill">The time of the next refill in the earlier response. Each refill has moved it by <see cref="SecondsPerUnit"/>.</param>
        int AddRefilledUnits(int amount, DateTime? oldNextRefill, DateTime? newNextRefill)
        {
            if (oldNextRefill is null || newNextRefill is null || SecondsPerUnit <= 0 || amount >= Limit)
                return amount;

            // negative if the computer's clock was set back
            var secondsOfRefills = (float)(newNextRefill.Value - oldNextRefill.Value).TotalSeconds;
            var refilledUnits = (int)MathF.Round(MathF.Max(0, secondsOfRefills) / SecondsPerUnit);
            return Math.Min(Limit, amount + refilledUnits);
        }
    }
}
