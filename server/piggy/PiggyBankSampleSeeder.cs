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
        var piggyBankId = isFull ? "big" : "small";
        var config = settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig.Find(candidate => candidate.piggyID == piggyBankId)!;
        player.Wallet.piggyBank = new()
        {
            piggyId = config.piggyID,
            currentAmount = isFull ? config.FullAmount : config.MinAmountToBuy + (int)config.multiplierHC,
            // the time to fill a piggy bank is over after a week
            dateStarted = now.AddDays(isFull ? -8 : -2),
        };
    }
}
