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
    void OpenItemDetails()
    {
        if (FindUsableButton("details") is not { } details)
            return;

        Press(details);
        RunSteps(40);
        Assert.False(details.CanBeTapped, "the item details didn't open");
        PressEscape();
        Assert.True(details.CanBeTapped, "the item details didn't close");
    }

    void VisitBuildings()
    {
        foreach (var building in City.BuildingsView.DistinctBy(static view => view.buildingSaveData!.buildingConfigId).ToArray())
        {
            var name = building.buildingSaveData!.buildingConfigId;

            // taps twice if needed, because the first tap on a building may only collect its income
            for (var taps = 0; taps < 2 && IsCityIdle; taps++)
            {
                Tap(building);
                RunSeconds(1);
            }

            if (FindUsableButton("enter") is { } enter)
            {
                Press(enter);
                RunUntil(static () => Pages.currentPage != CityPages.BuildingRadialMenu && Pages.GetBackButtonUI() is { CanBeTapped: true });
                RunSeconds(1.5f);
                OpenItemDetails();
            }

            PressEscapeUntil(name, static () => IsCityIdle);
        }
    }

    void VisitPins()
    {
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        foreach (var pin in GameData.MapPins.gameplayPins.FindAll(static pin => pin.isShow).DistinctBy(static pin => pin.gameplayPinData.mapPinType).ToArray())
        {
            pin.EnterPinPreAction();
            WaitForPage(MapPageNames.AuctionInfo);
            if (FindUsableButton("info") is { } info)
            {
                Press(info);
                RunSteps(40);
                Assert.False(info.CanBeTapped, $"nothing opened at {pin.gameplayPinData.id}");
                PressEscape();
            }

            PressEscapeUntil(pin.gameplayPinData.id, static () => Pages is { currentPage: MapPageNames.Map, HasPopupOpen: false });
        }

        PressEscapeUntil("map", static () => IsCityIdle);
    }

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

            GiveMoneyAndEnergy();
            EnterAuction();
            PlayUntil(static () => IsBackInCity, wantsUnit: static unit => unit == 0);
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
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCatalogScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCleaningScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeRepairShopScriptable>());
        AssertUnchangedWhenLoadedAgain(GameData.Get<RuntimeCollegeScriptable>());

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
