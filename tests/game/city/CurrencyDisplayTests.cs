using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests which display of the player's coins a reward flies to, and the message about a missing currency that the store doesn't sell.</summary>
public sealed class CurrencyDisplayTests() : CityGameTest(SamplePlayerProgress.Middle, isTaught: true)
{
    /// <summary>The display of the player's coins to which rewards fly now.</summary>
    static SceneObject? CoinDisplay =>
        GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject.NullIfDestroyed();

    [Fact]
    public void Coins_fly_to_the_visible_coin_display_after_closing_popups_or_buildings()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var cityDisplay = CoinDisplay;
        Assert.NotNull(cityDisplay);

        // the upgrade popup has its own display
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        Assert.NotSame(cityDisplay, CoinDisplay);
        GoBack();
        Assert.Same(cityDisplay, CoinDisplay);

        // and so have the pages inside buildings
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<BaseBuildingMenu>() is not null && Pages.GetBackButtonUI() is { button.CanBeTapped: true });
        Assert.NotSame(cityDisplay, CoinDisplay);
        GoBackToCity();
        Assert.Same(cityDisplay, CoinDisplay);
    }

    [Fact]
    public void Missing_amount_is_shown_for_currencies_that_the_store_does_not_sell()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var message = World.Scenes.Find<MissingMoneyMessage>()!.message;

        // adds a button whose price the player can't pay
        var button = message.Object.AddCostButton("");
        button.FillCheckCostButton(static () => Assert.Fail("the player can't pay"), "", Currencies.CreateCost(CurrencyType.SOCIAL_COIN, 100));
        RunSeconds(1);

        // a click must show a message with the missing amount
        button.buttonUI.button.Click();
        Assert.True(message.transition.hasEntered);
        Assert.Contains("100", message.text.Content.ToString());
    }
}
