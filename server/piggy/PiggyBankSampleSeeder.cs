namespace Vantor.Server;

/// <summary>Gives sample players a piggy bank with enough gems in it, so that they can buy it. Players near the end of the game get a full one
/// whose time is over.</summary>
public sealed class PiggyBankSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        // the time of a piggy bank is over after a week
        var isFull = progress == SamplePlayerProgress.Full;
        var (piggyBankId, ageInDays) = isFull ? ("big", 8) : ("small", 2);
        var config = settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig.Find(candidate => candidate.piggyID == piggyBankId)!;
        player.Wallet.piggyBank = new()
        {
            piggyId = config.piggyID,
            currentAmount = isFull ? config.FullAmount : config.MinAmountToBuy + (int)config.multiplierHC,
            dateStarted = now.AddDays(-ageInDays),
        };
    }
}
