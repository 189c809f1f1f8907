using Tests.Game.City;

namespace Tests.Game.Piggies;

/// <summary>Somebody whose pig is full.</summary>
public sealed class PiggyJourneyTests : CityGameTest
{
    [Fact]
    public void A_tickled_pig_gives_all_its_gems_and_trots_off_for_good()
    {
        PlayerPrefs.SetInt("piggy_seen_small", 2);
        BeginWith(state => state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 100, dateStarted = Clock.GetUtcNow().UtcDateTime });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var gems = Player.playerWallet.hc;
        Rest(90);
        Press(World.Scenes.Find<PiggyBankIcon>()!.pig);
        RunUntil(static () => Pages.GetCurrentPopup() == PopupPiggyBank.PageName);
        Rest(60);
        Press(World.Scenes.Find<PopupPiggyBank>()!.iapButton);
        Pay();
        RunUntil(() => World.Scenes.Find<PopupPiggyBank>()!.feather.Object.ActiveInHierarchy);
        Assert.Equal(gems + 100, Player.playerWallet.hc);
        RunUntil(static () => IsCityFree);
        Assert.Equal((gems + 100, true), (Player.playerWallet.hc, Player.playerWallet.piggyBank.bought));
        Rest(60);
        Assert.False(World.Scenes.Find<PiggyBankIcon>()!.transition.hasEntered);
    }
}
