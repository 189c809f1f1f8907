namespace Vantor.Server;

/// <summary>Handles requests under "piggy/". Every auction puts gems into the piggy bank, until the player buys them or the piggy bank disappears.</summary>
public sealed class PiggyBankEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PiggyBankEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost(EndpointType.PostPiggyDismissPiggy, DismissPiggyBank);
    }

    SettingsPiggyBankData Rules => settings.Get<SettingsPiggyBankScriptable>().Data;

    static GameResponseBase DismissPiggyBank(Player player, DateTime now)
    {
        player.EndCurrentPiggyBank(isBought: false, now);
        return new();
    }

    /// <summary>Puts gems into the piggy bank after each auction, until it is full.</summary>
    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        if (playerEvent is not AuctionFinishedEvent)
            return;

        var piggyBank = player.Wallet.piggyBank;
        if (Rules.GetState(piggyBank, now) != PiggyBankState.RUNNING)
            return;

        var config = Rules.FindConfig(piggyBank)!;
        var gemsPerAuction = (int)config.multiplierHC;
        piggyBank.currentAmount = Math.Min(config.FullAmount, piggyBank.currentAmount + gemsPerAuction);
    }

    /// <summary>Gives the player a new piggy bank, some time after the last one has disappeared.</summary>
    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var lastPiggyBank = player.GetReadOnly<PlayerWalletData>().piggyBank;
        var isGone = Rules.GetState(lastPiggyBank, now) == PiggyBankState.GONE;
        if (!isGone || !Rules.globalPiggyBankConfig.isActive || now < GetNextArrival(player, lastPiggyBank))
            return;

        var status = player.GetReadOnly<PlayerStatusData>();
        var newConfig = Rules.piggyBankConfig.Find(config => config.isActive && status.CheckRequirements(config.showWhen));
        if (newConfig is not null)
            player.Wallet.piggyBank = new() { piggyId = newConfig.piggyID, dateStarted = now };
    }

    /// <summary>Returns the earliest time at which the player can get a new piggy bank. If there was none before, this is immediately.</summary>
    DateTime GetNextArrival(Player player, PiggyBankData lastPiggyBank)
    {
        var wasEndedByPlayer = lastPiggyBank.bought || lastPiggyBank.isDismissed;
        var lastEnd = wasEndedByPlayer
            ? player.GetReadOnly<PiggyBankHistoryRecord>().lastLeft
            : Rules.FindConfig(lastPiggyBank)?.GetEndDate(lastPiggyBank);
        return lastEnd?.AddMinutes(Rules.globalPiggyBankConfig.cooldownBetweenPigsInMinutes) ?? default;
    }
}

[PlayerRecord("PiggyHistory")]
public sealed class PiggyBankHistoryRecord
{
    /// <summary>When the player last bought or dismissed a piggy bank.</summary>
    public DateTime? lastLeft;
}

public static class PiggyBankExtensions
{
    extension(Player player)
    {
        /// <summary>Ends the current piggy bank: marks it as bought or dismissed, and saves the time. Does nothing if it is already marked.</summary>
        /// <param name="isBought">True if the player has bought the piggy bank; false if the player has dismissed it.</param>
        public void EndCurrentPiggyBank(bool isBought, DateTime now)
        {
            var piggyBank = player.Wallet.piggyBank;
            if (piggyBank.bought || piggyBank.isDismissed)
                return;

            piggyBank.bought = isBought;
            piggyBank.isDismissed = !isBought;
            player.Get<PiggyBankHistoryRecord>().lastLeft = now;
        }
    }
}
