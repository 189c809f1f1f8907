using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests the displays of the player's coins and gems: which of them the coins of a reward fly to, and what a tap on them opens.</summary>
public sealed class CurrencyDisplayTests() : CityGameTest(SamplePlayerProgress.Middle, isTaught: true)
{
    static SceneObject? CoinDisplay =>
        DataContainers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject.NullIfDestroyed();

    [Fact]
    public void Coins_fly_to_the_balance_in_view_also_after_a_popup_and_a_room_with_their_own()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var cityPlace = CoinDisplay;
        Assert.NotNull(cityPlace);
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        Assert.NotSame(cityPlace, CoinDisplay);
        GoBack();
        Assert.Same(cityPlace, CoinDisplay);

        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is not null && Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        Assert.NotSame(cityPlace, CoinDisplay);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Same(cityPlace, CoinDisplay);
    }

    [Fact]
    public void Who_lacks_what_no_pack_brings_reads_how_much()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var note = World.Scenes.Find<MissingMoneyMessage>()!.message;
        var button = note.Object.AddCostButton("");
        button.FillCheckCostButton(static () => Assert.Fail("he can't pay"), "", Currencies.CreateCost(CurrencyType.SOCIAL_COIN, 100));
        RunSteps(60);
        button.buttonUI.button.Click();
        Assert.True(note.transition.hasEntered);
        Assert.Contains("100", note.text.Content.ToString());
    }
}
