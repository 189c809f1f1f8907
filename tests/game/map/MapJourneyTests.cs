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
        var signCentre = pin.pinReferences.signModel.Object.Get<BoxCollider>()!.WorldBounds.Centre;
        World.Tap(World.Cameras.WorldToScreen(signCentre));
        StepWorld(2);
    }

    /// <summary>Opens the panel of a pin on the open map.</summary>
    protected void OpenPanel(BaseGameplayPin pin)
    {
        pin.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
    }

    /// <summary>Opens the map with the panel of a pin, from any place. Leaves out the animations of new pins.</summary>
    protected void GoDirectlyToPin(string pinId)
    {
        HelperCore.GoToGameplayPin(auctionId: null, pinId, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
    }

    protected void ReturnToCity()
    {
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Returns the states of the first pins of the main road, as if the player had unlocked them and reached their goals.</summary>
    protected static List<MapPinStateData> CreateCompletedPins(int count) => [.. Enumerable.Range(1, count)
        .Select(static pinNumber => new MapPinStateData { pinId = $"Auction_Core_{pinNumber}", isBought = true, hasCompletedGoals = true })];
}

public sealed class MapJourneyTests : MapGameTest
{
    [Fact]
    public void Auction_can_be_entered_through_its_map_pin()
    {
        StartInCity();
        OpenMap();

        // opens the panel of the auction with a tap on its sign
        var cameraView = World.Cameras.CurrentView;
        var pin = Map.GetPinOnMap("Auction_Core_1")!;
        TapPinSign(pin);
        WaitForPage(MapPageNames.AuctionInfo);

        // the buttons at the top of the screen must work while the panel is open
        Press("open settings");
        RunUntilPopupOpens(PopupSettings.PageName);
        Send(new TriggerClosePopup());
        WaitForPage(MapPageNames.AuctionInfo);

        // the camera must return to where it was before the panel opened
        GoBack();
        WaitForPage(MapPageNames.Map);
        StepWorld(200);
        Assert.Equal(cameraView, World.Cameras.CurrentView);

        // watches the animated sign for some seconds, in which it must neither disappear nor become too large
        for (var times = 0; times < 12; times++)
        {
            Assert.InRange(pin.pinReferences.signModel.Object.WorldScale.X, 1, 3);
            StepWorld(40);
        }

        // enters the auction, which costs energy
        TapPinSign(pin);
        WaitForPage(MapPageNames.AuctionInfo);
        var energy = Player.playerWallet.energy;
        var enterButtons = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons;
        Press(enterButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && Player.playerWallet.energy < energy);
        Assert.False(GameData.CityAnimation.IsRunning);
    }

    /// <summary>The cases show the map near the end of its road, and at the beginning of the road at the edge of the map.</summary>
    [Theory]
    [InlineData(15, 16)]
    [InlineData(22, 16)]
    [InlineData(5, 0)]
    public void Shortcut_bar_covers_no_pin_when_the_map_opens(int level, int completedPins)
    {
        StartInCityWith(player =>
        {
            player.playerStatus.level = level;
            player.playerGameplayData.mapPinsData = CreateCompletedPins(completedPins);
        });
        OpenMap();
        RunSteps(200);

        // no pin and no pin's name may be hidden by the bar
        var shortcutBar = World.Scenes.Find<FeaturedPinIconsMenu>()!.Rect.WorldBounds;
        Assert.DoesNotContain(Map.gameplayPins, pin => pin.isShow && IsCovered(pin));

        // the player's latest pin must be above the bar, and not too close to the upper edge of the screen
        var latestPin = Map.GetLastProgressionPinOnMap()!;
        Assert.InRange(GetScreenPosition(latestPin).Y, shortcutBar.Max.Y, World.Ui.ScreenSizeInPixels.Y * 0.75f);

        bool IsCovered(BaseGameplayPin pin) =>
            shortcutBar.Contains(GetScreenPosition(pin)) || shortcutBar.Overlaps(pin.pinReferences.contentLabelName.Rect!.WorldBounds);

        Vector2 GetScreenPosition(BaseGameplayPin pin)
        {
            var position = World.Cameras.WorldToScreen(pin.Object.Position);
            return new(position.X, position.Y);
        }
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

        // the back key must first open the letter, and then close it
        GoBack();
        Assert.True(letter.letterContent.IsInteractable);
        GoBack();
        WaitForPage(CityPages.Main);

        // the button in the letter must lead to the panel of its pin
        Send(new TriggerChangePage(MapPageNames.Invitation));
        WaitForPage(MapPageNames.Invitation);
        letter.GoToPin();
        WaitForPage(MapPageNames.AuctionInfo);

        var pin = Map.selectedPin!;
        Assert.Equal("Invite_lost_temple", pin.gameplayPinData.id);
        GoBack();
        WaitForPage(MapPageNames.Map);

        // opens the panel again while the letter waits to open by itself
        Send(new TriggerQueuedUIPage(MapPageNames.Invitation, canAccumulate: false));
        OpenPanel(pin);
        GoBack();
        WaitForPage(MapPageNames.Map);

        // the countdown of the pin's shortcut must go on
        Assert.False(World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries[0].timerUI.IsStopped());

        // the letter must not open any more, not even after a restart of the game, because the player has seen the panel
        ReopenGame();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);
    }

    [Fact]
    public void Map_pins_still_unlock_after_leaving_during_their_animation()
    {
        StartInCity();

        // leaves the map several times, each time at a later moment of the animation in which new pins appear
        for (var steps = 10; steps < 400; steps += 97)
        {
            HelperCore.GoToMap();
            RunUntil(() => Map.gameplayPins.Count > 0 && GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP);
            StepWorld(steps);
            ReturnToCity();
        }

        // opens the map without animations, which must also unlock the pins that the player hasn't seen yet
        HelperCore.GoToGameplayPin(auctionId: null, pinId: null, skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        Assert.Equal(PinGameplayState.ENABLED, Map.GetPinSaveOnMap("Auction_Core_1")!.pinState);
        Assert.Empty(Map.pinsNeedingDoFeedback);

        // starts a mission to play an auction while the map is open; the pin of this auction must then be marked
        Player.playerMission.type = MissionType.PLAY_AUCTION_ID_X;
        Player.playerMission.@params = ["Auction_Core_1"];
        Player.playerMission.status = MissionStatus.ONGOING;
        Send(new OnPlayerDataChanged());
        RunUntil(static () => Map.GetPinOnMap("Auction_Core_1")!.pinReferences.missionNotification.Object.IsActiveSelf);

        // reaches level 4 on the open map, which must unlock a pin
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
        var left = GetScreenPosition(-HalfSignSize, 0);
        var right = GetScreenPosition(HalfSignSize, 0);
        var bottom = GetScreenPosition(0, -HalfSignSize);
        var top = GetScreenPosition(0, HalfSignSize);

        var area = new Box2(new(left.X, bottom.Y), new(right.X, top.Y));
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var isInFrontOfCamera = left.Z > 0;
        return isInFrontOfCamera && screen.Contains(area.Centre) ? area : default;

        // the offsets are measured from the sign's middle, which is five metres above the ground
        Vector3 GetScreenPosition(float offsetX, float offsetY) =>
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

        // at each zoom level, no two signs may overlap
        foreach (var zoom in (float[])[60, 100, 170])
        {
            GameData.Get<RuntimeCameraStateScriptable>().Data.SetCurrentZoom(zoom);

            // moves the camera from pin to pin, until each sign has been on the screen
            var unseenPins = pins.ToHashSet();
            foreach (var pin in pins)
            {
                if (!unseenPins.Contains(pin))
                    continue;

                Send(new TriggerCameraFocusPosition(pin.Object, imediate: true));
                StepWorld(60);
                var visiblePins = pins.FindAll(other => !GetSignArea(other).IsEmpty);
                AssertSignsDoNotOverlap(visiblePins, zoom);
                unseenPins.ExceptWith(visiblePins);
                Assert.DoesNotContain(pin, unseenPins);
            }
        }
    }

    void AssertSignsDoNotOverlap(List<BaseGameplayPin> visiblePins, float zoom)
    {
        for (var index = 0; index < visiblePins.Count; index++)
            foreach (var other in visiblePins.Skip(index + 1))
            {
                var pin = visiblePins[index];
                var area = GetSignArea(pin);
                var otherArea = GetSignArea(other);
                var areSideBySide = area.Min.X >= otherArea.Max.X || otherArea.Min.X >= area.Max.X;
                var areAboveEachOther = area.Min.Y >= otherArea.Max.Y || otherArea.Min.Y >= area.Max.Y;
                Assert.True(areSideBySide || areAboveEachOther,
                    $"the signs of {pin.gameplayPinData.id} and {other.gameplayPinData.id} overlap at zoom {zoom}");
            }
    }

    [Fact]
    public void Map_shortcuts_exist_on_the_first_visit_and_open_their_pins()
    {
        StartInCity();
        OpenMap();
        var shortcuts = World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries;

        // there must be no shortcuts to Big 5 auctions, because the player has already won all their items
        var big5Names = Map.gameplayPins.OfType<BigFiveGameplayPin>().Select(static pin => pin.gameplayPinData.GetShortNameByLocationPlace()!);
        Assert.Empty(shortcuts.Select(static shortcut => shortcut.pinNameText.Content).Intersect(big5Names));

        // the first visible shortcut must open the panel of a pin that is marked as promoted
        var firstShortcut = shortcuts.First(static shortcut => shortcut.Object.IsActiveInHierarchy);
        Press(firstShortcut.Object.GetInBranch<Button>()!);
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

        // when the collection isn't complete, the icon for its auction must appear
        var luggageCollection = GameData.Collections.GetCollectionSaveByCollectionId("lost_luggage")!;
        var timesCompleted = luggageCollection.timesCompleted;
        luggageCollection.timesCompleted = 0;
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(30);
        var icon = World.Scenes.Find<SpecialAuctionIcon>()!;

        // completes the collection again, so that the popup shows all five items as found
        luggageCollection.timesCompleted = timesCompleted;
        Press(icon);
        RunUntilPopupOpens(MapPageNames.SpecialAuction);
        var popup = World.Scenes.Find<SpecialAuctionPopup>()!;
        Assert.Equal("Verlorenes Gepäck", popup.collectionName.Content);
        Assert.Equal("5/5 Verlorenes Gepäck", popup.foundItemsBar.countTxt.Content);
        RunSeconds(1);

        // a tap on an item must show the date on which the player first found it
        GameData.Catalog.GetCatalogSaveDataByItemConfigId("alarm_clock")!.addedDate = new(2026, 5, 2, 12, 0, 0, DateTimeKind.Utc);
        Press(popup.itemViews[0]);
        var itemView = popup.Object.GetInBranch<CollectionItemView>()!;
        RunUntil(() => itemView.groupTransition.hasEntered);
        Assert.Equal("02.05.2026", itemView.itemCard.txtAcquisitionDate!.Content);

        // the back key must only close the view of the item, and leave the popup open
        RunSeconds(1);
        GoBack();
        Assert.Equal(MapPageNames.SpecialAuction, Pages.GetCurrentPopup());
        Assert.False(itemView.groupTransition.hasEntered);

        // the button must lead to the panel of the auction
        Press(popup.goToButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("5/5 Verlorenes Gepäck", World.Scenes.Find<CollectionPreAuctionView>()!.allItemsCollectedBar!.text!.Content);
        Assert.Equal(5, Map.selectedPin!.gameplayPinSaveData.countValue);

        // the names on the map must change with the language
        var pinName = Map.GetPinOnMap("Hidden_1")!.pinReferences.labelName;
        Assert.Equal("Tankstelle", pinName.Content);
        StringTables.Language = "en";
        Assert.Equal("Gas Station", pinName.Content);
    }

    [Fact]
    public void Entered_special_auction_is_no_longer_marked_as_new()
    {
        StartInCity();
        var icon = World.Scenes.FindAll<SpecialAuctionIcon>(withInactive: true)[0];
        var auction = icon.auctionData!;

        // this preference says whether the player has seen the auction
        var seenKey = icon.Object.Get<NotificationUI>()!.key;
        PlayerPrefs.SetString(seenKey, "False");
        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, ""));
        Assert.Equal("True", PlayerPrefs.GetString(seenKey));
    }

    [Fact]
    public void New_and_upgraded_pins_await_their_animation_at_the_correct_position()
    {
        StartInCity();

        // changes the saved states, as if the second pin had been locked and the third one had shown less progress on the last visit
        Map.mapGameplayPinsSaveData.Clear();
        Map.mapGameplayPinsSaveData.Add(new() { pinId = "Auction_Core_2", pinState = PinGameplayState.BLOCKED });
        Map.mapGameplayPinsSaveData.Add(new()
        {
            pinId = "Auction_Core_3",
            pinState = PinGameplayState.ENABLED,
            enabledDate = DateTime.UnixEpoch,
            countValue = 0,
        });

        // both pins must wait for their animation, and stand at the positions from the settings
        Map.mapController!.InitializePins();
        var waitingPins = Map.pinsNeedingDoFeedback.FindAll(static pin => pin.gameplayPinData.id is "Auction_Core_2" or "Auction_Core_3");
        Assert.Equal(2, waitingPins.Count);
        Assert.All(waitingPins, static pin =>
        {
            var position = pin.Object.LocalPosition;
            Assert.Equal(pin.gameplayPinData.pinPosition, new(position.X, position.Z));
        });
    }

    [Fact]
    public void Double_tap_skips_the_pin_animations_without_entering_an_auction()
    {
        StartInCityWith(static player => player.playerStatus.level = 18);

        // opens the panel of the first auction, to find out where its entry button is
        GoToFirstPin();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        var entryButtonPosition = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons[0].Rect.WorldBounds.Centre;
        var energy = Player.playerWallet.energy;
        GoBack();
        WaitForPage(MapPageNames.Map);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // level 19 unlocks pins, whose animation is running when the player taps twice at this position
        Player.playerStatus.level = 19;
        Send(new OnPlayerDataChanged());
        GoToFirstPin();
        RunUntil(static () => Map.pinsNeedingDoFeedback.Count > 1);
        RunSeconds(2);
        TapTwice(entryButtonPosition);

        // the first tap must end the animations and open the panel, and the second one must do nothing
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        Assert.Empty(Map.pinsNeedingDoFeedback);
        Assert.Equal(energy, Player.playerWallet.energy);

        static void GoToFirstPin() => HelperCore.GoToGameplayPin(auctionId: null, "Auction_Core_1", enterPin: true);
    }

    [Fact]
    public void Direct_link_to_a_map_pin_skips_the_animations_of_other_pins()
    {
        StartInCity();

        // after a direct link, no pin may be marked as new
        GoDirectlyToPin("BigFive_lost_temple");
        Assert.DoesNotContain(Map.gameplayPins, static pin => pin.gameplayPinSaveData.newNotification);

        // each Big 5 pin must have saved the items that the player has won, so that its sign shows the next one
        Assert.All(Map.gameplayPins.OfType<BigFiveGameplayPin>(),
            static pin => Assert.Equal(pin.gameplayPinSaveData.countValue, pin.gameplayPinSaveData.specificValues!.Count));

        // a link to an auction must select it in the panel of its pin, which offers several auctions
        HelperCore.GoToGameplayPin("all_collections_common", pinId: null, skipsAnimation: true, enterPin: true);
        RunUntil(() => World.Scenes.Find<CellCollectionView>() is not null);
        Assert.Equal("all_collections_common", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);

        // selects the tab with the legendary collections, opens the net worth page and returns; this tab must still be selected
        Press(World.Scenes.Find<AllCollectionsPreAuctionView>()!.tabGroup.GetTab("legendary_collections")!);
        Press("net worth");
        RunSteps(100);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("all_collections_legendary", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);

        // the button on a collection's card must lead to the building with the collections
        Press(World.Scenes.Find<CellCollectionView>()!.collectionButton);
        WaitForPage(CollectionPageNames.MainPage);
    }

    [Fact]
    public void Expired_auction_panel_stays_open_briefly_after_the_energy_popup_closes()
    {
        StartInCity();
        OpenMap();
        var pin = Map.GetPinOnMap("Hidden_1")!;

        // lets the auction close after five seconds, while a popup offers more energy for it; the popup must stay open
        LetPinDisappearIn(seconds: 5);
        OpenPanel(pin);
        var unaffordablePrice = Currencies.CreateCost(CurrencyType.ENERGY, Player.playerWallet.energy + 1);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: unaffordablePrice));
        RunSeconds(10);
        Assert.Equal(StorePageNames.BuyMore, Pages.GetCurrentPopup());

        // closes the popup; the panel must stay open for at least five seconds, and then close by itself
        GoBack();
        RunSeconds(5);
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        WaitForPage(MapPageNames.Map);

        // a player who spends too much time in the settings must find the panel closed
        LetPinDisappearIn(seconds: 5);
        OpenPanel(pin);
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);
        Assert.Equal(MapPageNames.Map, Pages.currentPage);

        void LetPinDisappearIn(int seconds) =>
            pin.gameplayPinSaveData.durationTime = GameTimeController.GetServerCurrentTime().AddSeconds(seconds);
    }

    [Fact]
    public void Auction_panel_shows_the_price_of_the_next_entry()
    {
        StartInCity();
        OpenMap();

        // reads the price of each entry from the settings; the prices must differ, because the test would prove nothing otherwise
        var auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("hidden_1")!;
        var maxEntries = auction.GetLargestNumEntries();
        int[] prices = [.. Enumerable.Range(1, maxEntries).Select(entry => auction.GetCostForCurrentNumEntries(entry)!.cost[0].price)];
        Assert.True(prices.Distinct().Count() > 1, string.Join(' ', prices));

        // before each entry, the panel must show its price
        for (var previousEntries = 0; previousEntries < maxEntries; previousEntries++)
        {
            var panel = OpenPanelAfterEntries(previousEntries, waitingMinutes: 30);
            Assert.True(panel.painelButtons.IsActiveSelf);
            Assert.True(panel.painelCooldown.IsActiveSelf);
            Assert.False(panel.soldOutText.IsActiveSelf);
            AssertEntryPrice(panel, prices[previousEntries]);
            GoBack();
            WaitForPage(MapPageNames.Map);
        }

        // after the last entry, the player can't enter again, because the waiting time is longer than the auction stays open
        var closedPanel = OpenPanelAfterEntries(maxEntries, waitingMinutes: 120);
        Assert.False(closedPanel.painelButtons.IsActiveSelf);
        Assert.False(closedPanel.painelCooldown.IsActiveSelf);
        Assert.True(closedPanel.soldOutText.IsActiveSelf);
        GoBack();
        WaitForPage(MapPageNames.Map);

        EnterWithUnusedPaidEntry(maxEntries);
    }

    BasePreAuctionView OpenAuctionPanel => World.Scenes.FindAll<BasePreAuctionView>().Single(static view => view.transition.hasEntered);

    /// <summary>Opens the panel for a player without energy who has already entered the auction a number of times.</summary>
    /// <param name="waitingMinutes">The time until the player can enter the auction for the first price again.</param>
    BasePreAuctionView OpenPanelAfterEntries(int previousEntries, int waitingMinutes)
    {
        var now = GameTimeController.GetServerCurrentTime();
        Player.playerGameplayData.SetAuctionData(
            [new() { auctionId = "hidden_1", numEntries = previousEntries, endDateTime = now.AddMinutes(waitingMinutes) }]);
        Player.playerWallet.energy = 0;
        Player.playerWallet.nextWinEnergy = now.AddSeconds(10);
        OpenPanel(Map.GetPinOnMap("Hidden_1")!);
        return OpenAuctionPanel;
    }

    /// <summary>Checks the price on the button, and the countdown until the player has enough energy for it.</summary>
    void AssertEntryPrice(BasePreAuctionView panel, int expectedPrice)
    {
        Assert.Equal(expectedPrice, panel.enterAuctionButtons[0].costsData![0].price);

        // the first energy comes at the time in the wallet, and the others at regular intervals
        var secondsForOthers = (expectedPrice - 1) * GameData.EconomySettings.secondsToWinEnergy;
        Assert.Equal(Player.playerWallet.nextWinEnergy!.Value.AddSeconds(secondsForOthers), panel.energyTimer.GetEndDateTime());

        // the countdown must disappear when the player has enough energy
        Player.playerWallet.energy = 200;
        Send(new OnWalletUpdated());
        Assert.False(panel.energyTimerRow.IsActiveSelf);
    }

    /// <summary>Pays for an entry without showing the auction, as if the game had been closed. The next entry must then be free.</summary>
    void EnterWithUnusedPaidEntry(int maxEntries)
    {
        var request = AuctionRequests.GetAuction("hidden_1", "Hidden_1", TutorialStageType.None, hasDiscount: false, nameof(CurrencyType.ENERGY));
        var paidEntry = WaitForTask(request).Result!.auctionCooldown!;

        // without this paid entry, the player could not enter again now
        paidEntry.numEntries = maxEntries;
        Player.playerWallet.energy = 0;
        Player.playerGameplayData.SetAuctionData([paidEntry]);
        OpenPanel(Map.GetPinOnMap("Hidden_1")!);
        RunSeconds(1);
        Press(OpenAuctionPanel.enterAuctionButtons[0]);
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is { IsAuctionRunning: true });
    }

    [Fact]
    public void Map_animates_upgraded_pins_one_by_one_after_new_pins()
    {
        StartInCity();
        OpenMap();

        // chooses one pin that will be new, and two that will be upgraded
        var visibleSigns = FindPinsWithVisibleSign();
        var storagePins = Map.gameplayPins.FindAll(static pin => pin is StorageGameplayPin && pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED);
        var newPin = storagePins[0];
        var upgradedPins = storagePins[1..3];
        ReturnToCity();

        // changes the saved states, as if one pin had been locked and two had shown less progress on the last visit
        newPin.gameplayPinSaveData.pinState = PinGameplayState.BLOCKED;
        newPin.gameplayPinSaveData.enabledDate = null;
        upgradedPins.ForEach(static pin => pin.gameplayPinSaveData.countValue = 0);
        HelperCore.GoToMap();

        // the map selects each pin whose upgrade it shows; the new pin must already be unlocked then
        List<BaseGameplayPin> shownPins = [];
        RunUntil(() =>
        {
            if (Map.selectedPin is { } pin && shownPins.LastOrDefault() != pin)
            {
                Assert.Equal(PinGameplayState.ENABLED, newPin.gameplayPinSaveData.pinState);
                shownPins.Add(pin);
            }

            return Pages.currentPage == MapPageNames.Map;
        });
        Assert.Equal(upgradedPins, shownPins);

        // all three pins must now be marked as new, and show their progress
        Assert.All([newPin, .. upgradedPins], static pin =>
        {
            Assert.True(pin.gameplayPinSaveData.newNotification);
            Assert.True(pin.gameplayPinSaveData.countValue > 0);
        });

        // all signs that were hidden during the animations must be visible again
        RunSeconds(1);
        Assert.Equal(visibleSigns, FindPinsWithVisibleSign());
    }

    static List<BaseGameplayPin> FindPinsWithVisibleSign() => Map.gameplayPins.FindAll(static pin => pin.pinReferences.pinScaleTransition.hasEntered);

    [Fact]
    public void Pin_of_an_auction_invitation_gets_the_nearest_free_position()
    {
        StartInCity();
        OpenMap();
        const MapPinType type = MapPinType.BIG_FIVE_COLLECTION;
        var map = Map.mapController!;

        // there must be a free position near the player's latest pin
        var latestPin = Map.GetLastProgressionPinOnMap()!;
        var nearestPosition = map.GetAvailablePositionNearPin(type, latestPin);
        Assert.NotNull(nearestPosition);

        // lets a pin occupy this position, which must then no longer be free for others
        var record = Map.GetAmountPinType(type, PinGameplayState.NONE)[0].gameplayPinSaveData;
        record.pinState = PinGameplayState.ENABLED;
        record.pinTypeOrder = nearestPosition;
        Assert.NotEqual(nearestPosition, map.GetAvailablePositionNearPin(type, latestPin));
        Assert.True(map.CheckRepeatedPosition(type, nearestPosition));
        Assert.False(map.CheckRepeatedPosition(type, nearestPosition, ignorePinId: record.pinId));

        // locks the pin, which must make its position available again
        record.pinState = PinGameplayState.BLOCKED;
        Assert.Equal(nearestPosition, map.GetAvailablePositionNearPin(type, latestPin));

        // without any positions in the settings, there must be none
        GameData.MapPinSettings.GetLimitCanShowByPinType(type).ShowLimit!.showLimit.Clear();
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

        // closes the view of a single item
        Press(World.Scenes.Find<ComponentPreAuctionScavengeHuntView>()!.itemsIcons[0]);
        RunUntil(static () => Map.itemInfoView!.itemInfoTransition.hasEntered);
        RunSeconds(1);
        GoBack();
        Assert.False(Map.itemInfoView!.itemInfoTransition.hasEntered);

        // closes the net worth page; the pin of the panel must still be the only one whose sign is visible
        Press("net worth");
        RunSteps(100);
        Assert.NotEqual(MapPageNames.AuctionInfo, Pages.currentPage);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal([pin], Map.gameplayPins.FindAll(static mapPin => mapPin.pinReferences.pinScaleTransition.hasEntered));

        // raises the player's level while the panel is open; the pin that this level unlocks must appear when the panel is closed
        Assert.Null(Map.GetPinOnMap("Guess_2"));
        Player.playerStatus.level = 16;
        Send(new OnPlayerDataChanged());
        GoBack();
        RunUntil(static () => Map.GetPinOnMap("Guess_2") is not null && Pages.currentPage == MapPageNames.Map);

        // raises the player's level while the map opens; the pin that this level unlocks must appear
        HelperCore.GoToMap();
        RunUntil(static () => GameData.CityAnimation.IsRunning);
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
        OpenPanel(Map.GetPinOnMap(pinId)!);

        // empties the player's album, which changes the number of discovered items to 0
        var catalog = GameData.Catalog;
        catalog.FillRuntimeData([], catalog.collectedMilestones, GameData.Items);
        Send(new OnPlayerDataChanged());
        Assert.Contains(World.Scenes.FindAll<Text>(), static text => text.Content.StartsWith("0 of", StringComparison.Ordinal));
    }

    [Fact]
    public void Double_tap_when_buying_a_map_pin_does_not_enter_its_auction()
    {
        const string denverPinId = "Auction_Core_7";
        StartInCityWith(static player =>
        {
            // at this level, the player can buy the pin
            player.playerStatus.level = 12;
            player.playerGameplayData.GetMapPinStateData(denverPinId)!.isBought = false;
        });
        OpenMap();
        OpenPanel(Map.GetPinOnMap(denverPinId)!);
        RunSteps(100);

        // buys the pin, and taps again as soon as the entry button has appeared at the same position; this tap must not enter the auction
        var buyButton = World.Scenes.Find<ComponentPreAuctionUnlockRequirements>()!.purchasePinButton;
        var position = buyButton.Rect.WorldBounds.Centre;
        World.Tap(new Vector3(position, 0));
        RunUntil(() => World.Ui.Input.FindElementAt(position)?.GetInParents<CostButtonUI>() is { } button && button != buyButton);
        World.Tap(new Vector3(position, 0));
        RunSeconds(1);
        Assert.False(GameData.Gameplay.hasEntered);

        // a later tap must enter the auction
        World.Tap(new Vector3(position, 0));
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
                // opens the map with all pins locked, so that their animations are played again
                HelperCore.GoToMap();
                foreach (var record in Map.mapGameplayPinsSaveData)
                {
                    record.pinState = PinGameplayState.BLOCKED;
                    record.enabledDate = null;
                }
            }

            PerformRandomAction();
            RunSteps(random.Next(4) switch { 0 => 1, 1 => 5, 2 => 20, _ => 60 });
        }

        // the back key must lead to the city from any page that is open now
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

    /// <summary>Presses the back key, drags the map, or taps a pin or any other position.</summary>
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
                var oppositePosition = size - position;
                World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position));
                StepWorld(2);
                World.Input.AddEvent(new InputEvent(InputKind.PointerMove, oppositePosition));
                StepWorld(2);
                World.Input.AddEvent(new InputEvent(InputKind.PointerUp, oppositePosition));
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

    /// <summary>Opens the panel of a pin, collects the reward there, and closes the panel. The reward must be paid only once.</summary>
    /// <param name="expectedReward">The number of coins that the player must receive.</param>
    void CollectReward(string pinId, int expectedReward, Action pressButton)
    {
        OpenPanel(Map.GetPinOnMap(pinId)!);
        RunSteps(100);
        var expectedCoins = Player.playerWallet.Coins + expectedReward;
        pressButton();
        RunUntil(() => HuntView.collectedNote.IsActiveSelf);
        RunSeconds(1);

        Assert.Equal(expectedCoins, Player.playerWallet.Coins);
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

        // the reward of this hunt is 6,400 coins, and an ad doubles it
        CollectReward("Auction_Core_7", expectedReward: 2 * 6_400, () =>
        {
            Press(HuntView.collectWithAdButton);
            WatchAd();
        });

        // the game must not offer another ad for the next reward
        CollectReward("Auction_Core_13", expectedReward: 19_000, () =>
        {
            Assert.False(HuntView.collectWithAdButton.Object.IsActiveSelf);
            Press(HuntView.collectButton);
        });
    }
}
