using Tests.Game.Auction;

namespace Tests.Game.App;

/// <summary>Base class for tests that open every page of the game and return to the city with the Escape key alone.</summary>
public abstract class EscapeKeyTests(SamplePlayerProgress progress) : AuctionGameTest(progress)
{
    void PressEscape()
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
            World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Escape));
        RunSeconds(0.5f);
    }

    /// <summary>Presses the Escape key until the expected page is shown again, at most 40 times.</summary>
    void PressEscapeUntil(string visitedPage, Func<bool> isBack)
    {
        for (var tries = 0; tries < 40 && !isBack(); tries++)
        {
            PressEscape();
            RunSteps(20);
        }

        Assert.True(isBack(), $"{visitedPage}: \"{Pages.currentPage}\", \"{Pages.GetCurrentPopup()}\"");
    }

    Button? FindUsableButton(string name) =>
        World.Scenes.FindAll<Button>().Find(button => button.Object.Name == name && button is { IsInteractable: true, CanBeTapped: true });

    /// <summary>Opens the details of an item and closes them with the Escape key. Does nothing if the page shows no item with details.</summary>
    void OpenAndCloseItemDetails()
    {
        var detailsButton = FindUsableButton("details");
        if (detailsButton is null)
            return;

        // the opened details cover the button
        Press(detailsButton);
        RunSteps(40);
        Assert.False(detailsButton.CanBeTapped, "the item details didn't open");
        PressEscape();
        Assert.True(detailsButton.CanBeTapped, "the item details didn't close");
    }

    /// <summary>Enters each building that can be entered, and returns to the city with the Escape key.</summary>
    void VisitBuildings()
    {
        foreach (var building in City.BuildingsView.DistinctBy(static view => view.buildingSaveData!.buildingConfigId).ToArray())
        {
            var name = building.buildingSaveData!.buildingConfigId;
            OpenBuildingMenu(building);
            if (FindUsableButton("enter") is { } enterButton)
            {
                // waits until the building's page has replaced the menu, and can be left again
                Press(enterButton);
                RunUntil(static () => Pages.currentPage != CityPages.BuildingRadialMenu && Pages.GetBackButtonUI() is { CanBeTapped: true });
                RunSeconds(1.5f);
                OpenAndCloseItemDetails();
            }

            PressEscapeUntil(name, static () => IsCityIdle);
        }
    }

    /// <summary>Taps a building once, or twice if the first tap has only collected its income.</summary>
    void OpenBuildingMenu(BuildingView building)
    {
        for (var taps = 0; taps < 2 && IsCityIdle; taps++)
        {
            Tap(building);
            RunSeconds(1);
        }
    }

    /// <summary>Opens one map pin of each type, and returns to the city with the Escape key.</summary>
    void VisitPins()
    {
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        var visiblePins = GameData.MapPins.gameplayPins.FindAll(static pin => pin.isShow);
        foreach (var pin in visiblePins.DistinctBy(static pin => pin.gameplayPinData.mapPinType).ToArray())
        {
            // opens the page about the pin's auction
            var pinId = pin.gameplayPinData.id;
            pin.EnterPinPreAction();
            WaitForPage(MapPageNames.AuctionInfo);
            OpenAndCloseAuctionInfo(pinId);
            PressEscapeUntil(pinId, static () => Pages is { currentPage: MapPageNames.Map, HasPopupOpen: false });
        }

        PressEscapeUntil("map", static () => IsCityIdle);
    }

    /// <summary>Opens the popup with more information about an auction, if it has one, and closes the popup with the Escape key.</summary>
    void OpenAndCloseAuctionInfo(string pinId)
    {
        var infoButton = FindUsableButton("info");
        if (infoButton is null)
            return;

        // the opened popup covers the button
        Press(infoButton);
        RunSteps(40);
        Assert.False(infoButton.CanBeTapped, $"nothing opened at {pinId}");
        PressEscape();
    }

    /// <summary>The test also checks after each step that the screen shows the same as the server has stored.</summary>
    [Fact]
    public void Escape_key_leads_back_from_every_building_and_map_pin()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // visits everything a second time after an auction, which may change the state of the pages
        for (var round = 0; round < 2; round++)
        {
            VisitBuildings();
            AssertScreenMatchesServer();
            VisitPins();
            AssertScreenMatchesServer();

            // plays an auction, and wins only the first storage unit
            GiveMoneyAndEnergy();
            EnterAuction();
            PlayUntil(static () => IsBackInCity, wantsUnit: static unitIndex => unitIndex == 0);

            // the server learns the results from a report that the game sends after the auction
            RunUntil(static () => !AuctionReportSender.HasUnsentReport);
            AssertScreenMatchesServer();
        }
    }

    /// <summary>Checks that the coins, gems, level and items on the screen match the server's data.</summary>
    void AssertScreenMatchesServer()
    {
        // waits until animated numbers and bars have reached their final values
        RunSteps(200);
        var serverPlayer = ServerPlayer;
        AssertTopBarShows(serverPlayer);

        // these records are loaded separately, so the test loads them again to compare them
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCatalogScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCleaningScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeRepairShopScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCollegeScriptable>());

        // everything else is part of the player's record
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        Assert.Equal(serverPlayer.playerStatus.level, Player.playerStatus.level);
        Assert.Equal(serverPlayer.playerStatus.experience, Player.playerStatus.experience);
        Assert.Equal(serverPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order(),
            Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
        Assert.Equal(GameJson.Serialize(serverPlayer.mapPinsData), GameJson.Serialize(Player.mapPinsData));
    }

    void AssertTopBarShows(PlayerData player)
    {
        AssertTopBarShowsAmount(CurrencyType.SC, player.playerWallet.Coins);
        AssertTopBarShowsAmount(CurrencyType.HC, player.playerWallet.Gems);

        var levelRange = GameData.Get<SettingsPlayerLevelScriptable>().Data.GetCurrentLevelXPMinMax(player.playerStatus.level);
        var expectedProgress = LevelBar.GetLevelProgress(player.playerStatus.experience, levelRange);
        Assert.Equal(expectedProgress, World.Scenes.Find<UIXPTopHudEntry>()!.barLevel.Progress, 0.001f);
    }

    void AssertTopBarShowsAmount(CurrencyType currency, int amount)
    {
        // the text also contains formatting tags
        var expectedText = $">{HelperConvertAndFormat.FormatNumber(amount)}<";
        Assert.Contains(World.Scenes.FindAll<UIBaseTopHudEntry>().FindAll(entry => entry.thisType == currency),
            entry => entry.updatableValue.valueText.Content.Contains(expectedText, StringComparison.Ordinal));
    }

    /// <summary>Checks that a record on the screen is the same as the server's, by loading it again.</summary>
    void AssertUnchangedWhenLoadedAgain<T>(T container) where T : Vantor.ILoad, IRecordContainer
    {
        var shownRecord = GameJson.Serialize(container.Record);
        WaitForTask(container.Load());
        Assert.Equal(shownRecord, GameJson.Serialize(container.Record));
    }
}

public sealed class MiddleEscapeKeyTests() : EscapeKeyTests(SamplePlayerProgress.Middle);

public sealed class FullEscapeKeyTests() : EscapeKeyTests(SamplePlayerProgress.Full);
