namespace Vantor.Server;

/// <summary>Gives sample players a piggy bank with enough gems in it, so that they can buy it. Players near the end of the game get a full one
/// whose time is over.</summary>
public sealed class PiggyBankSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var isFull = progress == SamplePlayerProgress.Full;
        var kind = settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig.Find(kind => kind.piggyID == (isFull ? "big" : "small"))!;
        player.Wallet.piggyBank = new()
        {
            piggyId = kind.piggyID,
            currentAmount = isFull ? kind.FullAmount : kind.MinAmountToBuy + (int)kind.multiplierHC,
            dateStarted = now.AddDays(isFull ? -8 : -2),
        };
    }
}
