using Vantor.UI;

namespace Tests.Game.City;

/// <summary>Tests which display of the player's coins a reward flies to, and the message about a missing currency that the store doesn't sell.</summary>
public sealed class CurrencyDisplayTests() : CityGameTest(SamplePlayerProgress.Middle, isTaught: true)
{
    /// <summary>The display of the player's coins to which won coins would fly now.</summary>
    static SceneObject? TargetOfFlyingCoins =>
        GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary[CurrencyType.SC].gameObject.NullIfDestroyed();

    [Fact]
    public void Coins_fly_to_the_visible_coin_display_after_closing_popups_or_buildings()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var cityDisplay = TargetOfFlyingCoins;
        Assert.NotNull(cityDisplay);

        // the upgrade popup has its own display of the coins, which is the target until the popup closes
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        Assert.NotSame(cityDisplay, TargetOfFlyingCoins);
        GoBack();
        Assert.Same(cityDisplay, TargetOfFlyingCoins);

        // the page inside a building has its own display, too
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        RunUntil(CanLeaveBuilding);
        Assert.NotSame(cityDisplay, TargetOfFlyingCoins);
        GoBackToCity();
        Assert.Same(cityDisplay, TargetOfFlyingCoins);

        bool CanLeaveBuilding() => World.Scenes.Find<BaseBuildingMenu>() is not null && Pages.GetBackButtonUI() is { button.CanBeTapped: true };
    }

    [Fact]
    public void Missing_amount_is_shown_for_currencies_that_the_store_does_not_sell()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var message = World.Scenes.Find<MissingMoneyMessage>()!.message;

        // adds a button that costs 100 social coins, which the player doesn't have
        var price = Currencies.CreateCost(CurrencyType.SOCIAL_COIN, price: 100);
        var button = message.Object.AddCostButton(label: "");
        button.FillCheckCostButton(actionButton: static () => Assert.Fail("the player can't pay"), textButton: "", price);
        RunSeconds(1);

        // a click must show a message with the missing amount
        button.buttonUI.button.Click();
        Assert.True(message.transition.hasEntered);
        Assert.Contains("100", message.text.Content.ToString());
    }
}
