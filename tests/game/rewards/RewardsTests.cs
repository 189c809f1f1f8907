namespace Tests.Game.Core.Ui.Hud;

public sealed class RewardsTests : UiTest
{
    [Fact]
    public void What_an_answer_brings_flies_to_its_balance_and_is_counted_once()
    {
        var wallet = DataContainers.Get<RuntimePlayerWalletScriptable>().Data;
        (wallet.sc, wallet.hc) = (1000, 60);
        var (coins, gems) = (Screen.AddBalance(CurrencyType.SC, "sc", 160), Screen.AddBalance(CurrencyType.HC, "hc", 160));
        Screen.Add<RewardsController>();
        StepWorld();
        var landed = new List<(CurrencyType, int)>();
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(e => landed.Add((e.rewardValueData.rewardSubType, e.rewardValueData.value)));

        // adds 200 coins that the game shows before the server has confirmed them
        wallet.AddTemporarySC(200);
        var newWallet = new PlayerWalletData { sc = 1500, hc = 50 };
        wallet.CheckChanges(newWallet);
        wallet.UpdateValues(newWallet);
        StepWorld(30);
        Assert.Equal((0, "1,000"), (landed.Count, GetShownText(coins)));
        StepWorld(240);
        Assert.Equal([(CurrencyType.SC, 200), (CurrencyType.SC, 500)], landed.Order());
        Assert.Equal(("1,700", "50"), (GetShownText(coins), GetShownText(gems)));
    }

    static string GetShownText(UIBaseTopHudEntry entry) => System.Text.RegularExpressions.Regex.Replace(entry.updatableValue.valueText.Content, "<[^>]*>", "");
}
