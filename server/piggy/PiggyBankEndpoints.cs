namespace Vantor.Server;

/// <summary>Handles requests under "piggy/". Every auction puts gems into the piggy bank, until the player buys them or the piggy bank disappears.</summary>
public sealed class PiggyBankEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PiggyBankEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost(EndpointType.PostPiggyDismissPiggy, static (player, now) =>
        {
            player.EndCurrentPiggyBank(now, static pig => pig.isDismissed = true);
            return new GameResponseBase();
        });
    }

    SettingsPiggyBankData Rules => settings.Get<SettingsPiggyBankScriptable>().Data;

    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        if (playerEvent is not AuctionFinishedEvent || Rules.GetState(player.Wallet.piggyBank, now) != PiggyBankState.RUNNING)
            return;

        var piggyBank = player.Wallet.piggyBank;
        var config = Rules.FindConfig(player.Wallet.piggyBank)!;
        piggyBank.currentAmount = Math.Min(config.FullAmount, piggyBank.currentAmount + (int)config.multiplierHC);
    }

    /// <summary>Gives the player a new piggy bank, some time after the last one has disappeared.</summary>
    public override void UpdateAfterEachRequest(Player player, DateTime now)
    {
        var piggyBank = player.GetReadOnly<PlayerWalletData>().piggyBank;
        if (!Rules.globalPiggyBankConfig.isActive || Rules.GetState(piggyBank, now) != PiggyBankState.GONE || now < GetNextArrival(player, piggyBank))
            return;

        var status = player.GetReadOnly<PlayerStatusData>();
        if (Rules.piggyBankConfig.Find(config => config.isActive && status.CheckRequirements(config.showWhen)) is { } newConfig)
            player.Wallet.piggyBank = new() { piggyId = newConfig.piggyID, dateStarted = now };
    }

    DateTime GetNextArrival(Player player, PiggyBankData piggyBank)
    {
        var endOfLast = piggyBank.bought || piggyBank.isDismissed ? player.GetReadOnly<PiggyBankHistoryRecord>().lastLeft
            : Rules.FindConfig(piggyBank)?.GetEndDate(piggyBank);
        return endOfLast?.AddMinutes(Rules.globalPiggyBankConfig.cooldownBetweenPigsInMinutes) ?? default;
    }
}

[PlayerRecord("PiggyHistory")]
public sealed class PiggyBankHistoryRecord
{
    public DateTime? lastLeft;
}

public static class PiggyBankExtensions
{
    extension(Player player)
    {
        /// <summary>Ends the current piggy bank: marks it as bought or dismissed, and saves the time. Does nothing if it is already marked.</summary>
        public void EndCurrentPiggyBank(DateTime now, Action<PiggyBankData> markBoughtOrDismissed)
        {
            var piggyBank = player.Wallet.piggyBank;
            if (piggyBank.bought || piggyBank.isDismissed)
                return;

            markBoughtOrDismissed(piggyBank);
            player.Get<PiggyBankHistoryRecord>().lastLeft = now;
        }
    }
}
