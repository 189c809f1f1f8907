using Tests.Game.City;

namespace Tests.Game.Map;

public abstract class MapGameTest(SamplePlayerProgress progress = SamplePlayerProgress.New) : CityGameTest(progress)
{
    protected static PlayerMapLocalGameplayPinsData Map => GameData.MapPins;

    protected void OpenMap()
    {
        var mapButton = World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions");
        RunUntil(() => mapButton.CanBeTapped);
        Press(mapButton);
        WaitForPage(MapPageNames.Map);
    }

    protected void TapPinSign(BaseGameplayPin pin)
    {
        World.Tap(World.Cameras.WorldToScreen(pin.pinReferences.signModel.Object.Get<BoxCollider>()!.WorldBounds.Centre));
        StepWorld(2);
    }
}

public sealed class MapJourneyTests : MapGameTest
{
    [Fact]
    public void Auction_can_be_entered_through_its_map_pin()
    {
        StartInCity();
        OpenMap();
        var cameraView = World.Cameras.CurrentView;
        TapPinSign(Map.GetPinOnMap("Auction_Core_1")!);
        WaitForPage(MapPageNames.AuctionInfo);

        // presses a button above the open panel, which must work
        Press("open settings");
        RunUntilPopupOpens(PopupSettings.PageName);
        Send(new TriggerClosePopup());
        WaitForPage(MapPageNames.AuctionInfo);
        GoBack();
        WaitForPage(MapPageNames.Map);
        StepWorld(200);
        Assert.Equal(cameraView, World.Cameras.CurrentView);

        // watches the animated sign for some seconds, in which it must neither disappear nor become too large
        for (var times = 0; times < 12; times++)
        {
            Assert.InRange(Map.GetPinOnMap("Auction_Core_1")!.pinReferences.signModel.Object.WorldScale.X, 1, 3);
            StepWorld(40);
        }

        TapPinSign(Map.GetPinOnMap("Auction_Core_1")!);
        WaitForPage(MapPageNames.AuctionInfo);
        var energy = Player.playerWallet.energy;
        Press(World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && Player.playerWallet.energy < energy);
        Assert.False(GameData.CityAnimation.doingFeedback);
    }

    /// <summary>The cases show the map near the end of its road, and at the beginning of the road at the edge of the map.</summary>
    [Theory]
    [InlineData(15, 16)]
    [InlineData(22, 16)]
    [InlineData(5, 0)]
    public void Shortcut_bar_covers_no_pin_when_the_map_opens(int level, int boughtStops)
    {
        StartInCityWith(player =>
        {
            player.playerStatus.level = level;
            player.playerGameplayData.mapPinsData = [.. Enumerable.Range(1, boughtStops)
                .Select(static stop => new MapPinStateData { pinId = $"Auction_Core_{stop}", isBought = true, hasCompletedGoals = true })];
        });
        OpenMap();
        RunSteps(200);
        var shortcuts = World.Scenes.Find<FeaturedPinIconsMenu>()!.Rect.WorldBounds;
        Assert.DoesNotContain(Map.gameplayPins, pin => pin.isShow
            && (shortcuts.Contains(SeenAt(pin)) || shortcuts.Overlaps(pin.pinReferences.contentLabelName.Rect!.WorldBounds)));
        Assert.InRange(SeenAt(Map.GetLastProgressionPinOnMap()!).Y, shortcuts.Max.Y, World.Ui.ScreenSizeInPixels.Y * 0.75f);

        Vector2 SeenAt(BaseGameplayPin pin) => World.Cameras.WorldToScreen(pin.Object.Position) is var position ? new(position.X, position.Y) : default;
    }

    [Fact]
    public void Auction_invitation_opens_only_once_and_leads_to_its_pin()
    {
        // starts with an invitation to an auction that the player has already received
        StartInCityWith(state => state.playerGameplayData.auctionInvite =
            new() { pinConfigId = "Invite_lost_temple", endDateTime = Clock.GetUtcNow().UtcDateTime.AddHours(2) });
        WaitForPage(MapPageNames.Invitation);
        var letter = World.Scenes.Find<CityAuctionInvitationView>()!;
        RunUntil(() => letter.buttonToOpen.IsActiveInHierarchy);
        GoBack();
        Assert.True(letter.letterContent.IsInteractable);
        GoBack();
        WaitForPage(CityPages.Main);
        Send(new TriggerChangePage(MapPageNames.Invitation));
        WaitForPage(MapPageNames.Invitation);
        letter.GoToPin();
        WaitForPage(MapPageNames.AuctionInfo);
        var pin = Map.selectedPin!;
        Assert.Equal("Invite_lost_temple", pin.gameplayPinData.id);
        GoBack();
        WaitForPage(MapPageNames.Map);
        Send(new TriggerQueuedUIPage(MapPageNames.Invitation, canAccumulate: false));
        pin.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        GoBack();
        WaitForPage(MapPageNames.Map);
        Assert.False(World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries[0].timerUI.IsStopped());

        // restarts the game; the invitation must not open again
        ReopenGame();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);
    }

    [Fact]
    public void Map_pins_still_unlock_after_leaving_during_their_animation()
    {
        StartInCity();
        for (var steps = 10; steps < 400; steps += 97)
        {
            HelperCore.GoToMap();
            RunUntil(() => Map.gameplayPins.Count > 0 && GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP);
            StepWorld(steps);
            Send(new TriggerMapGoToCity());
            RunUntil(static () => IsCityIdle);
        }

        // opens the map without animations, which must also unlock the pins that the player hasn't seen yet
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        Assert.Equal(PinGameplayState.ENABLED, Map.GetPinSaveOnMap("Auction_Core_1")!.pinState);
        Assert.Empty(Map.pinsNeedingDoFeedback);

        // starts another mission on the open map, whose pin must then be marked
        Player.playerMission.type = MissionType.PLAY_AUCTION_ID_X;
        Player.playerMission.@params = ["Auction_Core_1"];
        Player.playerMission.status = MissionStatus.ONGOING;
        Send(new OnPlayerDataChanged());
        RunUntil(static () => Map.GetPinOnMap("Auction_Core_1")!.pinReferences.missionNotification.Object.IsActiveSelf);
        Player.playerStatus.level = 4;
        Send(new OnPlayerDataChanged());
        RunUntil(static () => Map.GetPinOnMap("Guess_1") is not null && Pages.currentPage == MapPageNames.Map);
    }
}

public sealed class FullMapTests() : MapGameTest(SamplePlayerProgress.Full)
{
    const float HalfSignSize = 2.5f;

    /// <summary>Returns the screen area of a pin's sign, or an empty box if the camera doesn't see the sign.</summary>
    Box2 GetSignArea(BaseGameplayPin pin)
    {
        var left = At(-HalfSignSize, 0);
        var right = At(HalfSignSize, 0);
        var foot = At(0, -HalfSignSize);
        var top = At(0, HalfSignSize);
        var board = new Box2(new(left.X, foot.Y), new(right.X, top.Y));
        return left.Z > 0 && new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels).Contains(board.Centre) ? board : default;

        Vector3 At(float offsetX, float offsetY) =>
            World.Cameras.WorldToScreen(Vector3.Transform(new(offsetX, 5 + offsetY, 0), pin.pinReferences.signModel.Object.LocalToWorld));
    }

    [Fact]
    public void Map_pin_signs_do_not_overlap_at_different_zoom_levels()
    {
        StartInCity();
        OpenMap();
        var pins = Map.gameplayPins.FindAll(static pin => pin.isShow);

        // the pins of all collections must be visible, whether the player has started the collections or not
        Assert.All(Map.gameplayPins.OfType<CollectionGameplayPin>(), static pin => Assert.True(pin.isShow));
        foreach (var zoom in (float[])[60, 100, 170])
        {
            GameData.Get<RuntimeCameraStateScriptable>().Data.SetCurrentZoom(zoom);
            var unseen = pins.Select(static pin => pin.gameplayPinData.id).ToHashSet();
            foreach (var centre in pins)
            {
                if (!unseen.Contains(centre.gameplayPinData.id))
                    continue;
                Send(new TriggerCameraFocusPosition(centre.Object, imediate: true));
                StepWorld(60);
                var boards = pins.Select(pin => (pin.gameplayPinData.id, Box: GetSignArea(pin))).Where(static board => !board.Box.IsEmpty).ToArray();
                unseen.ExceptWith(boards.Select(static board => board.id));
                Assert.DoesNotContain(centre.gameplayPinData.id, unseen);
                foreach (var (entry, index) in boards.Select(static (board, index) => (board, index)))
                    foreach (var other in boards.Skip(index + 1))
                        Assert.True(entry.Box.Min.X >= other.Box.Max.X || other.Box.Min.X >= entry.Box.Max.X
                            || entry.Box.Min.Y >= other.Box.Max.Y || other.Box.Min.Y >= entry.Box.Max.Y,
                            $"the signs of {entry.id} and {other.id} overlap at zoom {zoom}");
            }
        }
    }

    [Fact]
    public void Map_shortcuts_exist_on_the_first_visit_and_open_their_pins()
    {
        StartInCity();
        OpenMap();
        var shown = World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries.Select(static entry => entry.pinNameText.Content);

        // the list of shortcuts must not contain vaults, because the player has already won all their items
        Assert.Empty(shown.Intersect(Map.gameplayPins.OfType<BigFiveGameplayPin>().Select(static pin => pin.gameplayPinData.GetShortNameByLocationPlace()!)));
        Press(World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries.First(static entry => entry.Object.IsActiveInHierarchy).Object.GetInBranch<Button>()!);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.True(Map.selectedPin!.gameplayPinData.promoted);
    }

    [Fact]
    public void Special_auction_popup_shows_its_collection_and_leads_to_its_pin()
    {
        StartInCity();
        StringTables.Language = "de";
        StepWorld(30);

        // the city must not advertise the auction of a collection that is complete
        Assert.Null(World.Scenes.Find<SpecialAuctionIcon>());
        var luggage = GameData.Collections.GetCollectionSaveByCollectionId("lost_luggage")!;
        var completed = luggage.timesCompleted;
        luggage.timesCompleted = 0;
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(30);
        var icon = World.Scenes.Find<SpecialAuctionIcon>()!;
        luggage.timesCompleted = completed;
        Press(icon);
        RunUntilPopupOpens(MapPageNames.SpecialAuction);
        var popup = World.Scenes.Find<SpecialAuctionPopup>()!;
        Assert.Equal("Verlorenes Gepäck", popup.collectionName.Content);
        Assert.Equal("5/5 Verlorenes Gepäck", popup.foundItemsBar.countTxt.Content);
        RunSeconds(1);
        GameData.Catalog.GetCatalogSaveDataByItemConfigId("alarm_clock")!.addedDate =
            new(2026, 5, 2, 12, 0, 0, DateTimeKind.Utc);
        Press(popup.itemViews[0]);
        RunUntil(() => popup.Object.GetInBranch<CollectionItemView>()!.groupTransition.hasEntered);

        // the card must show the date on which the player first found the item
        Assert.Equal("02.05.2026", popup.Object.GetInBranch<CollectionItemView>()!.itemCard.txtAcquisitionDate!.Content);
        RunSeconds(1);
        GoBack();
        Assert.Equal(MapPageNames.SpecialAuction, Pages.GetCurrentPopup());
        Assert.False(popup.Object.GetInBranch<CollectionItemView>()!.groupTransition.hasEntered);
        Press(popup.goToButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("5/5 Verlorenes Gepäck", World.Scenes.Find<CollectionPreAuctionView>()!.allItemsCollectedBar!.text!.Content);
        Assert.Equal(5, Map.selectedPin!.gameplayPinSaveData.countValue);
        var name = Map.GetPinOnMap("Hidden_1")!.pinReferences.labelName;
        Assert.Equal("Tankstelle", name.Content);
        StringTables.Language = "en";
        Assert.Equal("Gas Station", name.Content);
    }

    [Fact]
    public void Entered_special_auction_is_no_longer_marked_as_new()
    {
        StartInCity();
        var mark = World.Scenes.FindAll<SpecialAuctionIcon>(withInactive: true)[0];
        var auction = mark.auctionData!;
        var key = mark.Object.Get<NotificationUI>()!.key;
        PlayerPrefs.SetString(key, "False");
        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, ""));
        Assert.Equal("True", PlayerPrefs.GetString(key));
    }

    [Fact]
    public void New_and_upgraded_pins_await_their_animation_at_the_correct_position()
    {
        StartInCity();
        Map.mapGameplayPinsSaveData.Clear();
        Map.mapGameplayPinsSaveData.Add(new() { pinId = "Auction_Core_2", pinState = PinGameplayState.BLOCKED });
        Map.mapGameplayPinsSaveData
            .Add(new() { pinId = "Auction_Core_3", pinState = PinGameplayState.ENABLED, enabledDate = DateTime.UnixEpoch, countValue = 0 });
        Map.mapController!.InitializePins();
        var waiting = Map.pinsNeedingDoFeedback.FindAll(static pin => pin.gameplayPinData.id is "Auction_Core_2" or "Auction_Core_3");
        Assert.Equal(2, waiting.Count);
        Assert.All(waiting, static pin => Assert.Equal(pin.gameplayPinData.pinPosition, new(pin.Object.LocalPosition.X, pin.Object.LocalPosition.Z)));
    }

    [Fact]
    public void Double_tap_skips_the_pin_animations_without_entering_an_auction()
    {
        StartInCityWith(static player => player.playerStatus.level = 18);
        GoToPin();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        var enter = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons[0].Rect.WorldBounds.Centre;
        var energy = Player.playerWallet.energy;
        GoBack();
        WaitForPage(MapPageNames.Map);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Player.playerStatus.level = 19;
        Send(new OnPlayerDataChanged());
        GoToPin();
        RunUntil(static () => Map.pinsNeedingDoFeedback.Count > 1);
        RunSeconds(2);
        TapTwice(enter);
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        Assert.Empty(Map.pinsNeedingDoFeedback);
        Assert.Equal(energy, Player.playerWallet.energy);

        static void GoToPin() => HelperCore.GoToMapPin("Auction_Core_1", enterPin: true);
    }

    [Fact]
    public void Direct_link_to_a_map_pin_skips_the_animations_of_other_pins()
    {
        StartInCity();
        HelperCore.GoToMapPin("BigFive_lost_temple", skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.DoesNotContain(Map.gameplayPins, static pin => pin.gameplayPinSaveData.newNotification);

        // each vault's sign must show the next item to win, instead of one that the player already has
        Assert.All(Map.gameplayPins.OfType<BigFiveGameplayPin>(),
            static pin => Assert.Equal(pin.gameplayPinSaveData.countValue, pin.gameplayPinSaveData.specificValues!.Count));

        // opens a special pin, whose button leads to the collections building
        HelperCore.GoToAuctionPin("all_collections_common", skipsAnimation: true, enterPin: true);
        RunUntil(() => World.Scenes.Find<CellCollectionView>() is not null);
        Assert.Equal("all_collections_common", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);

        // selects a tab, opens the net worth page and returns; the tab must still be selected
        Press(World.Scenes.Find<AllCollectionsPreAuctionView>()!.tabGroup.GetTab("legendary_collections")!);
        Press("net worth");
        RunSteps(100);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("all_collections_legendary", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);
        Press(World.Scenes.Find<CellCollectionView>()!.collectionButton);
        WaitForPage(CollectionPageNames.MainPage);
    }

    [Fact]
    public void Expired_auction_panel_stays_open_briefly_after_the_energy_popup_closes()
    {
        StartInCity();
        OpenMap();
        var pin = Map.GetPinOnMap("Hidden_1")!;
        pin.gameplayPinSaveData.durationTime = GameTimeController.GetServerCurrentTime().AddSeconds(5);
        pin.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.ENERGY, Player.playerWallet.energy + 1)));
        RunSeconds(10);
        Assert.Equal(StorePageNames.BuyMore, Pages.GetCurrentPopup());
        GoBack();
        RunSeconds(5);
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        WaitForPage(MapPageNames.Map);

        // opens the panel five seconds before the auction closes, and spends too much time in the settings to enter it
        pin.gameplayPinSaveData.durationTime = GameTimeController.GetServerCurrentTime().AddSeconds(5);
        pin.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);
        Assert.Equal(MapPageNames.Map, Pages.currentPage);
    }

    [Fact]
    public void Auction_panel_shows_the_price_of_the_next_entry()
    {
        StartInCity();
        OpenMap();
        var auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("hidden_1")!;
        var maxEntries = auction.GetLargestNumEntries();
        var prices = Enumerable.Range(1, maxEntries).Select(entry => auction.GetCostForCurrentNumEntries(entry)!.cost[0].price).ToArray();
        Assert.True(prices.Distinct().Count() > 1, string.Join(' ', prices));
        for (var played = 0; played <= maxEntries; played++)
        {
            var now = GameTimeController.GetServerCurrentTime();
            // sets how often the player has entered the auction; after the last entry, the waiting time is longer than the auction stays open
            Player.playerGameplayData.SetAuctionData(
                [new() { auctionId = "hidden_1", numEntries = played, endDateTime = now.AddMinutes(played < maxEntries ? 30 : 120) }]);
            (Player.playerWallet.energy, Player.playerWallet.nextWinEnergy) = (0, now.AddSeconds(10));
            Map.GetPinOnMap("Hidden_1")!.EnterPinPreAction();
            WaitForPage(MapPageNames.AuctionInfo);
            var panel = World.Scenes.FindAll<BasePreAuctionView>().Single(static view => view.transition.hasEntered);
            Assert.Equal(played < maxEntries, panel.painelButtons.IsActiveSelf);
            Assert.Equal(played < maxEntries, panel.painelCooldown.IsActiveSelf);
            Assert.Equal(played == maxEntries, panel.soldOutText.IsActiveSelf);
            if (played < maxEntries)
            {
                Assert.Equal(prices[played], panel.enterAuctionButtons[0].costsData![0].price);
                Assert.Equal(now.AddSeconds(10 + (prices[played] - 1) * GameData.EconomySettings.secondsToWinEnergy),
                    panel.energyTimer.GetEndDateTime());
                Player.playerWallet.energy = 200;
                Send(new OnWalletUpdated());
                Assert.False(panel.energyTimerRow.IsActiveSelf);
            }

            GoBack();
            WaitForPage(MapPageNames.Map);
        }

        // requests the auction directly, so that the entry is paid, but the player hasn't seen the auction; the next entry must be free
        var use = WaitForTask(AuctionRequests.GetAuction("hidden_1", "Hidden_1", TutorialStageType.None, hasDiscount: false,
            nameof(CurrencyType.ENERGY))).Result!.auctionCooldown!;
        use.numEntries = maxEntries;
        Player.playerWallet.energy = 0;
        Player.playerGameplayData.SetAuctionData([use]);
        Map.GetPinOnMap("Hidden_1")!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        Press(World.Scenes.FindAll<BasePreAuctionView>().Single(static view => view.transition.hasEntered).enterAuctionButtons[0]);
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is { IsAuctionRunning: true });
    }

    [Fact]
    public void Map_animates_upgraded_pins_one_by_one_after_new_pins()
    {
        StartInCity();
        OpenMap();
        var stops = Map.gameplayPins.FindAll(static pin => pin is StorageGameplayPin && pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED);
        var fresh = stops[0];
        var grown = stops[1..3];

        bool[] Seen() => [.. Map.gameplayPins.Select(static pin => pin.pinReferences.pinScaleTransition.hasEntered)];

        var before = Seen();
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsCityIdle);
        fresh.gameplayPinSaveData.pinState = PinGameplayState.BLOCKED;
        fresh.gameplayPinSaveData.enabledDate = null;
        grown.ForEach(static pin => pin.gameplayPinSaveData.countValue = 0);
        HelperCore.GoToMap();
        List<BaseGameplayPin> shown = [];
        RunUntil(() =>
        {
            if (Map.selectedPin is { } pin && shown.LastOrDefault() != pin)
            {
                Assert.Equal(PinGameplayState.ENABLED, fresh.gameplayPinSaveData.pinState);
                shown.Add(pin);
            }

            return Pages.currentPage == MapPageNames.Map;
        });
        Assert.Equal(grown, shown);
        Assert.All([fresh, .. grown], static pin => Assert.True(pin.gameplayPinSaveData is { newNotification: true, countValue: > 0 }));
        RunSeconds(1);
        Assert.Equal(before, Seen());
    }

    [Fact]
    public void Pin_of_an_auction_invitation_gets_the_nearest_free_position()
    {
        StartInCity();
        OpenMap();
        const MapPinType type = MapPinType.BIG_FIVE_COLLECTION;
        var map = Map.mapController!;
        var reached = Map.GetLastProgressionPinOnMap()!;
        var showLimits = GameData.MapPinSettings.GetLimitCanShowByPinType(type).ShowLimit!.showLimit;
        var record = Map.GetAmountPinType(type, PinGameplayState.NONE)[0].gameplayPinSaveData;
        var nearest = map.GetAvailablePositionNearPin(type, reached);
        Assert.NotNull(nearest);
        record.pinState = PinGameplayState.ENABLED;
        record.pinTypeOrder = nearest;
        Assert.NotEqual(nearest, map.GetAvailablePositionNearPin(type, reached));
        Assert.True(map.CheckRepeatedPosition(type, nearest));
        Assert.False(map.CheckRepeatedPosition(type, nearest, record.pinId));

        // locks the pin that occupies the nearest position, which must make this position available again
        record.pinState = PinGameplayState.BLOCKED;
        Assert.Equal(nearest, map.GetAvailablePositionNearPin(type, reached));
        showLimits.Clear();
        Assert.Null(map.GetAvailablePosition(type));
    }
}

/// <summary>Tests popups that open above a panel of the map, and the panel's buttons after these popups have closed.</summary>
public sealed class MapPanelTests() : MapGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Back_key_closes_popups_above_an_auction_panel_one_by_one()
    {
        StartInCity();
        OpenMap();
        var pin = Map.GetPinOnMap("Auction_Core_1")!;
        TapPinSign(pin);
        WaitForPage(MapPageNames.AuctionInfo);
        RunSteps(100);
        Press(World.Scenes.Find<ComponentPreAuctionScavengeHuntView>()!.itemsIcons[0]);
        RunUntil(static () => Map.itemInfoView!.itemInfoTransition.hasEntered);
        RunSeconds(1);
        GoBack();
        Assert.False(Map.itemInfoView!.itemInfoTransition.hasEntered);
        Press("net worth");
        RunSteps(100);
        Assert.NotEqual(MapPageNames.AuctionInfo, Pages.currentPage);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal([pin], Map.gameplayPins.FindAll(static mapPin => mapPin.pinReferences.pinScaleTransition.hasEntered));

        Assert.Null(Map.GetPinOnMap("Guess_2"));
        Player.playerStatus.level = 16;
        Send(new OnPlayerDataChanged());
        GoBack();
        RunUntil(static () => Map.GetPinOnMap("Guess_2") is not null && Pages.currentPage == MapPageNames.Map);

        // raises the player's level while the map opens; the pin that this level unlocks must appear
        HelperCore.GoToMap();
        RunUntil(static () => GameData.CityAnimation.doingFeedback);
        StepWorld(10);
        Player.playerStatus.level = 26;
        Send(new OnPlayerDataChanged());
        RunUntil(static () => Map.GetPinOnMap("Guess_3") is not null && Pages.currentPage == MapPageNames.Map);
    }

    [Theory]
    [InlineData("Auction_Core_1")]
    [InlineData("Category_toys")]
    public void Open_auction_panel_updates_the_number_of_discovered_items(string pinId)
    {
        StartInCity();
        OpenMap();
        Map.GetPinOnMap(pinId)!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        var catalog = GameData.Catalog;
        var items = GameData.Items;

        // the player's album becomes empty, which changes the number of discovered items like a new item does
        catalog.FillRuntimeData([], catalog.collectedMilestones, items);
        Send(new OnPlayerDataChanged());
        Assert.Contains(World.Scenes.FindAll<Text>(), static text => text.Content.StartsWith("0 of", StringComparison.Ordinal));
    }

    [Fact]
    public void Double_tap_when_buying_a_map_pin_does_not_enter_its_auction()
    {
        const string denver = "Auction_Core_7";
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 12;
            player.playerGameplayData.GetMapPinStateData(denver)!.isBought = false;
        });
        OpenMap();
        Map.GetPinOnMap(denver)!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSteps(100);
        var view = World.Scenes.Find<ComponentPreAuctionUnlockRequirements>()!;
        var position = new Vector3(view.purchasePinButton.Rect.WorldBounds.Centre, 0);
        World.Tap(position);
        RunUntil(() => World.Ui.Input.FindElementAt(new(position.X, position.Y))?.GetInParents<CostButtonUI>() is { } other && other != view.purchasePinButton);
        World.Tap(position);
        RunSeconds(1);
        Assert.False(GameData.Gameplay.hasEntered);
        World.Tap(position);
        RunUntil(static () => GameData.Gameplay.hasEntered);
    }
}

/// <summary>Taps on the map at random, before its pins have finished appearing.</summary>
public sealed class RandomMapTapsTests() : MapGameTest(SamplePlayerProgress.Middle)
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 8)];

    Random random = null!;

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Map_and_city_still_respond_after_random_taps_during_pin_animations(int seed)
    {
        random = new Random(seed);
        StartInCity();
        for (var acts = 0; acts < 160; acts++)
        {
            // takes the player's energy, so that no auction can start
            Player.playerWallet.energy = 0;
            if (IsCityIdle)
            {
                HelperCore.GoToMap();
                Map.mapGameplayPinsSaveData.ForEach(static record => (record.pinState, record.enabledDate) = (PinGameplayState.BLOCKED, null));
            }

            PerformRandomAction();
            RunSteps(random.Next(4) switch { 0 => 1, 1 => 5, 2 => 20, _ => 60 });
        }

        RunSeconds(10);
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 8, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
        }

        OpenMap();
        TapPinSign(Map.GetLastProgressionPinOnMap()!);
        WaitForPage(MapPageNames.AuctionInfo);
    }

    void PerformRandomAction()
    {
        var size = World.Ui.ScreenSizeInPixels;
        var position = new Vector2(random.NextSingle(), random.NextSingle()) * size;
        switch (random.Next(6))
        {
            case 0:
                GoBack();
                break;
            case 1 when Map.gameplayPins.Count > 0:
                World.Tap(World.Cameras.WorldToScreen(Map.gameplayPins[random.Next(Map.gameplayPins.Count)].Object.Position));
                break;
            case 2:
                World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position));
                StepWorld(2);
                World.Input.AddEvent(new InputEvent(InputKind.PointerMove, size - position));
                StepWorld(2);
                World.Input.AddEvent(new InputEvent(InputKind.PointerUp, size - position));
                break;
            default:
                World.Tap(new(position, 0));
                break;
        }
    }
}

/// <summary>Tests the scavenge hunts, for a player who has found all their items.</summary>
public sealed class ScavengeHuntTests() : MapGameTest(SamplePlayerProgress.Full)
{
    ComponentPreAuctionScavengeHuntView HuntView => World.Scenes.Find<ComponentPreAuctionScavengeHuntView>()!;

    void OpenPin(string pinId)
    {
        Map.GetPinOnMap(pinId)!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSteps(100);
    }

    void AssertRewardCollected(int coins, Action collectReward)
    {
        coins += Player.playerWallet.Coins;
        collectReward();
        RunUntil(() => HuntView.collectedNote.IsActiveSelf);
        RunSeconds(1);
        Assert.Equal(coins, Player.playerWallet.Coins);
        Assert.False(HuntView.collectButton.Object.IsActiveSelf);
        Assert.False(HuntView.collectWithAdButton.Object.IsActiveSelf);
        AssertSameCurrenciesOnServer();
        GoBack();
        WaitForPage(MapPageNames.Map);
    }

    [Fact]
    public void Watching_an_ad_doubles_the_reward_of_a_scavenge_hunt()
    {
        StartInCity();
        OpenMap();
        OpenPin("Auction_Core_7");
        AssertRewardCollected(2 * 6_400, () =>
        {
            Press(HuntView.collectWithAdButton);
            WatchAd();
        });
        OpenPin("Auction_Core_13");
        Assert.False(HuntView.collectWithAdButton.Object.IsActiveSelf);
        AssertRewardCollected(19_000, () => Press(HuntView.collectButton));
    }
}
