namespace Vantor.Server;

/// <summary>In the middle of the game a pig can be tickled already; near its end one is full, and its week is over.</summary>
public sealed class PiggyPreparation : IPreparation
{
    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress == SampleProgress.New)
            return;
        var isFull = progress == SampleProgress.Full;
        var kind = settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig.Find(kind => kind.piggyID == (isFull ? "big" : "small"))!;
        player.Wallet.piggyBank = new()
        {
            piggyId = kind.piggyID,
            currentAmount = isFull ? kind.FullAmount : kind.FirstAmount + (int)kind.multiplierHC,
            dateStarted = now.AddDays(isFull ? -8 : -2),
        };
    }
}
