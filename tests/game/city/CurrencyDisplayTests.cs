using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests which display of the player's coins a reward flies to, and the message about a missing currency that the store doesn't sell.</summary>
public sealed class CurrencyDisplayTests() : CityGameTest(SamplePlayerProgress.Middle, isTaught: true)
{
    static SceneObject? CoinDisplay =>
        GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject.NullIfDestroyed();

    [Fact]
    public void Coins_fly_to_the_visible_coin_display_after_closing_popups_or_buildings()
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
    public void Missing_amount_is_shown_for_currencies_that_the_store_does_not_sell()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var note = World.Scenes.Find<MissingMoneyMessage>()!.message;
        var button = note.Object.AddCostButton("");
        button.FillCheckCostButton(static () => Assert.Fail("the player can't pay"), "", Currencies.CreateCost(CurrencyType.SOCIAL_COIN, 100));
        RunSeconds(1);
        button.buttonUI.button.Click();
        Assert.True(note.transition.hasEntered);
        Assert.Contains("100", note.text.Content.ToString());
    }
}
