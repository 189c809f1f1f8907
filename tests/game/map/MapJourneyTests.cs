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

    /// <summary>Opens the panel of a pin on the open map, with a tap on the pin's sign.</summary>
    protected void OpenPanelWithTap(BaseGameplayPin pin)
    {
        TapPinSign(pin);
        WaitForPage(MapPageNames.AuctionInfo);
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
        HelperCore.GoToMapPin(pinId, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
    }

    /// <summary>Waits until the map is open and contains this pin.</summary>
    protected void RunUntilPinAppears(string pinId) => RunUntil(() => Map.GetPinOnMap(pinId) is not null && Pages.currentPage == MapPageNames.Map);

    /// <summary>Closes the open panel with the Escape key.</summary>
    protected void GoBackToMap()
    {
        GoBack();
        WaitForPage(MapPageNames.Map);
    }

    /// <summary>Presses the button that enters the auction of the open panel.</summary>
    protected void PressEntryButton()
    {
        var entryButtons = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons;
        Press(entryButtons.First(static button => button.Object.IsActiveInHierarchy));
    }

    /// <summary>Changes the player's level in the running game only.</summary>
    protected static void SetLevelInGame(int level)
    {
        Player.playerStatus.level = level;
        Send(new OnPlayerDataChanged());
    }

    /// <summary>Changes the player's data on the server only. The game learns of it with the response to its next request, or after a restart.</summary>
    protected void ChangePlayerOnServer(Action<PlayerData> change)
    {
        var serverPlayer = ServerPlayer;
        change(serverPlayer);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(serverPlayer)));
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
        CheckTrainTouchesNoHouse();

        // while the panel of the auction is open, the buttons at the top of the screen must work
        var cameraView = World.Cameras.CurrentView;
        var pin = Map.GetPinOnMap("Auction_Core_1")!;
        OpenPanelWithTap(pin);
        Press("open settings");
        RunUntilPopupOpens(PopupSettings.PageName);
        Send(new TriggerClosePopup());
        WaitForPage(MapPageNames.AuctionInfo);

        // the camera must return to where it was before the panel opened
        GoBackToMap();
        StepWorld(200);
        Assert.Equal(cameraView, World.Cameras.CurrentView);

        // the animated sign must neither disappear nor become too large
        for (var times = 0; times < 12; times++)
        {
            Assert.InRange(pin.pinReferences.signModel.Object.WorldScale.X, 1, 3);
            StepWorld(40);
        }

        CheckInterruptedSignStandsUpright(Map.GetLastProgressionPinOnMap()!);

        // the entry to the auction must cost energy
        OpenPanelWithTap(pin);
        var energy = Player.playerWallet.energy;
        PressEntryButton();
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && Player.playerWallet.energy < energy);
        Assert.False(GameData.CityAnimation.IsRunning);
    }

    /// <summary>Checks that the railway keeps a distance from the houses of all pins, also of those that are still hidden.</summary>
    void CheckTrainTouchesNoHouse()
    {
        // half of the train's width
        const float minDistance = 1;
        var railway = World.Scenes.FindObject("rails")!.Get<LineView>()!.Points;
        foreach (var pin in Map.gameplayPins)
        {
            var house = pin.pinReferences.houseModel;
            var min = house.Object.Position + house.Model.Bounds.Min * house.Object.WorldScale - new Vector3(minDistance);
            var max = house.Object.Position + house.Model.Bounds.Max * house.Object.WorldScale + new Vector3(minDistance);
            Assert.DoesNotContain(railway, point => point.X > min.X && point.X < max.X && point.Z > min.Z && point.Z < max.Z);
        }
    }

    /// <summary>Hides the ring around a sign while the sign is swinging, which ends this animation. The sign must then stand upright.</summary>
    void CheckInterruptedSignStandsUpright(BaseGameplayPin pin)
    {
        var ring = pin.pinReferences.newAvailableHighlights[0];
        var swingingObject = ring.Get<UnlockedPinSequence>()!.tweener!;
        RunUntil(() => swingingObject.LocalRotation != Quaternion.Identity);

        ring.SetActive(false);
        Assert.Equal(Quaternion.Identity, swingingObject.LocalRotation);
    }

    /// <summary>The map opens at the player's latest pin on the main road.</summary>
    [Theory]
    [InlineData(15, 16)] // the eighth pin of the road; the seventh one is far to the north
    [InlineData(22, 16)] // the tenth pin of the road; the ninth one is far to the south
    [InlineData(5, 0)] // the first pin of the road, at the edge of the map
    public void Shortcut_bar_covers_no_pin_when_the_map_opens(int level, int completedPins)
    {
        StartInCityWith(player =>
        {
            player.playerStatus.level = level;
            player.playerGameplayData.mapPinsData = CreateCompletedPins(completedPins);
        });
        OpenMap();
        RunSteps(200);

        // the bar at the lower edge of the screen may cover neither a pin nor the name of a pin
        var shortcutBar = World.Scenes.Find<FeaturedPinIconsMenu>()!.Rect.WorldBounds;
        Assert.DoesNotContain(Map.gameplayPins, pin => pin.isShow && IsCovered(pin));

        // the player's latest pin must be above the bar, but not in the highest quarter of the screen
        var latestPin = Map.GetLastProgressionPinOnMap()!;
        var highestAllowedY = World.Ui.ScreenSizeInPixels.Y * 0.75f;
        Assert.InRange(GetScreenPosition(latestPin).Y, shortcutBar.Max.Y, highestAllowedY);

        bool IsCovered(BaseGameplayPin pin)
        {
            var nameArea = pin.pinReferences.contentLabelName.Rect!.WorldBounds;
            return shortcutBar.Contains(GetScreenPosition(pin)) || shortcutBar.Overlaps(nameArea);
        }

        Vector2 GetScreenPosition(BaseGameplayPin pin)
        {
            var position = World.Cameras.WorldToScreen(pin.Object.Position);
            return new(position.X, position.Y);
        }
    }

    [Fact]
    public void Auction_invitation_opens_only_once_and_leads_to_its_pin()
    {
        // the player has received an invitation to an auction. It opens as a letter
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
        GoBackToMap();

        // the player opens the panel again while the letter waits to open by itself
        Send(new TriggerQueuedUIPage(MapPageNames.Invitation, canAccumulate: false));
        OpenPanel(pin);
        GoBackToMap();

        // the countdown of the pin's shortcut must go on
        Assert.False(World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries[0].timerUI.IsStopped());

        // the player has seen the panel, so the letter must not open any more, not even after a restart of the game
        ReopenGame();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);
    }

    [Fact]
    public void Map_pins_are_up_to_date_after_interrupted_animations_and_on_the_open_map()
    {
        StartInCity();

        // leaves the map several times, each time at a later moment of the animation in which new pins appear
        foreach (var stepsOnMap in (int[])[10, 107, 204, 301, 398])
        {
            HelperCore.GoToMap();
            RunUntil(IsMapShown);
            StepWorld(stepsOnMap);
            ReturnToCity();
        }

        // opens the map without animations; the first pin must be unlocked, and no pin may still wait for its animation
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        Assert.Equal(PinGameplayState.ENABLED, Map.GetPinSaveOnMap("Auction_Core_1")!.pinState);
        Assert.Empty(Map.pinsNeedingDoFeedback);

        // the open map must also react to changes of the player's data
        CheckNewMissionMarksItsPin();
        CheckNewLevelUnlocksPin();

        static bool IsMapShown() =>
            Map.gameplayPins.Count > 0 && GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP;
    }

    /// <summary>Starts a mission to play the first auction while the map is open. The pin of this auction must then be marked.</summary>
    void CheckNewMissionMarksItsPin()
    {
        Player.playerMission.type = MissionType.PLAY_AUCTION_ID_X;
        Player.playerMission.@params = ["Auction_Core_1"];
        Player.playerMission.status = MissionStatus.ONGOING;
        Send(new OnPlayerDataChanged());
        RunUntil(static () => Map.GetPinOnMap("Auction_Core_1")!.pinReferences.missionNotification.Object.IsActiveSelf);
    }

    /// <summary>Raises the player's level to 4 while the map is open. The pin that this level unlocks must then appear.</summary>
    void CheckNewLevelUnlocksPin()
    {
        SetLevelInGame(4);
        RunUntilPinAppears("Guess_1");
    }
}

public sealed class FullMapTests() : MapGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Sizes of a pin's sign in metres. The height is that of its middle above the ground.</summary>
    const float HalfSignSize = 2.5f, SignHeight = 5;

    /// <summary>Returns the screen area of a pin's sign, or an empty box if the middle of the sign isn't on the screen.</summary>
    Box2 GetSignArea(BaseGameplayPin pin)
    {
        // the middle of each side
        var left = GetScreenPosition(distanceFromMiddle: -HalfSignSize, height: SignHeight);
        var right = GetScreenPosition(distanceFromMiddle: HalfSignSize, height: SignHeight);
        var bottom = GetScreenPosition(distanceFromMiddle: 0, height: SignHeight - HalfSignSize);
        var top = GetScreenPosition(distanceFromMiddle: 0, height: SignHeight + HalfSignSize);
        var area = new Box2(new(left.X, bottom.Y), new(right.X, top.Y));

        // Z is the distance from the camera, and negative behind it
        var isInFrontOfCamera = left.Z > 0;
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        return isInFrontOfCamera && screen.Contains(area.Centre) ? area : default;

        // returns where a point of the sign is on the screen; the distance is positive to the right of the sign's middle
        Vector3 GetScreenPosition(float distanceFromMiddle, float height)
        {
            var pointOnSign = Vector3.Transform(new(distanceFromMiddle, height, 0), pin.pinReferences.signModel.Object.LocalToWorld);
            return World.Cameras.WorldToScreen(pointOnSign);
        }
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
            CheckAllSignsAtZoom(pins, zoom);
        }
    }

    /// <summary>Moves the camera over the map until each sign has been on the screen. No two signs may overlap.</summary>
    void CheckAllSignsAtZoom(List<BaseGameplayPin> pins, float zoom)
    {
        var unseenPins = pins.ToHashSet();
        foreach (var pin in pins)
        {
            // the sign was already on the screen beside that of an earlier pin
            if (!unseenPins.Contains(pin))
                continue;

            Send(new TriggerCameraFocusPosition(pin.Object, imediate: true));
            StepWorld(60);
            var pinsOnScreen = pins.FindAll(other => !GetSignArea(other).IsEmpty);
            AssertSignsDoNotOverlap(pinsOnScreen, zoom);
            unseenPins.ExceptWith(pinsOnScreen);
            Assert.DoesNotContain(pin, unseenPins);
        }
    }

    /// <summary>Compares the sign of each pin with the signs of all pins after it in the list.</summary>
    void AssertSignsDoNotOverlap(List<BaseGameplayPin> pinsOnScreen, float zoom)
    {
        for (var index = 0; index < pinsOnScreen.Count; index++)
            foreach (var other in pinsOnScreen.Skip(index + 1))
            {
                var pin = pinsOnScreen[index];
                var doOverlap = GetSignArea(pin).Overlaps(GetSignArea(other));
                Assert.False(doOverlap, $"the signs of {pin.gameplayPinData.id} and {other.gameplayPinData.id} overlap at zoom {zoom}");
            }
    }

    [Fact]
    public void Map_shortcuts_exist_on_the_first_visit_and_open_their_pins()
    {
        StartInCity();
        OpenMap();
        var shortcuts = World.Scenes.Find<FeaturedPinIconsMenu>()!.pinEntries;

        // there must be no shortcuts to Big 5 auctions, because the player has already won all their items
        var shortcutNames = shortcuts.Select(static shortcut => shortcut.pinNameText.Content);
        var big5Names = Map.gameplayPins.OfType<BigFiveGameplayPin>().Select(static pin => pin.gameplayPinData.GetShortNameByLocationPlace()!);
        Assert.Empty(shortcutNames.Intersect(big5Names));

        // the first visible shortcut must open the panel of a pin that the settings promote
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

        // the collection is complete again, so the popup must show all five items as found
        luggageCollection.timesCompleted = timesCompleted;
        Press(icon);
        RunUntilPopupOpens(MapPageNames.SpecialAuction);
        var popup = World.Scenes.Find<SpecialAuctionPopup>()!;
        Assert.Equal("Verlorenes Gepäck", popup.collectionName.Content);
        Assert.Equal("5/5 Verlorenes Gepäck", popup.foundItemsBar.countTxt.Content);
        RunSeconds(1);
        CheckViewOfFirstItem(popup);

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

    /// <summary>Taps the first item of the popup, an alarm clock. This must open a view that shows on which day the player first found the item.</summary>
    void CheckViewOfFirstItem(SpecialAuctionPopup popup)
    {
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
    }

    [Fact]
    public void Entered_special_auction_is_no_longer_marked_as_new()
    {
        StartInCity();
        var icon = World.Scenes.FindAll<SpecialAuctionIcon>(withInactive: true)[0];
        var auction = icon.auctionData!;

        // the icon is marked as new while the device has stored "False" under this key
        var hasEnteredKey = icon.Object.Get<NotificationUI>()!.key;
        PlayerPrefs.SetString(hasEnteredKey, "False");

        // enters the auction, which must change the stored value
        Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, paymentCurrency: ""));
        Assert.Equal("True", PlayerPrefs.GetString(hasEnteredKey));
    }

    [Fact]
    public void New_and_upgraded_pins_await_their_animation_at_the_correct_position()
    {
        StartInCity();

        // on the player's last visit, the second pin was locked, and the third one was unlocked, but without any progress
        var savedPins = Map.mapGameplayPinsSaveData;
        savedPins.Clear();
        savedPins.Add(new() { pinId = "Auction_Core_2", pinState = PinGameplayState.BLOCKED });
        savedPins.Add(new() { pinId = "Auction_Core_3", pinState = PinGameplayState.ENABLED, enabledDate = DateTime.UnixEpoch, countValue = 0 });

        // both pins have changed since then, so both must wait for the animation that shows the change
        Map.mapController!.InitializePins();
        var waitingPins = Map.pinsNeedingDoFeedback.FindAll(static pin => pin.gameplayPinData.id is "Auction_Core_2" or "Auction_Core_3");
        Assert.Equal(2, waitingPins.Count);

        // they must stand at the positions from the settings
        Assert.All(waitingPins, static pin =>
        {
            var positionOnGround = new Vector2(pin.Object.LocalPosition.X, pin.Object.LocalPosition.Z);
            Assert.Equal(pin.gameplayPinData.pinPosition, positionOnGround);
        });
    }

    [Fact]
    public void Double_tap_skips_the_pin_animations_without_entering_an_auction()
    {
        StartInCityWith(static player => player.playerStatus.level = 18);

        var entryButtonPosition = FindEntryButtonOfFirstPin();
        var energy = Player.playerWallet.energy;

        // level 19 unlocks new pins. The map shows their animations before it opens the panel
        SetLevelInGame(19);
        OpenPanelOfFirstPin();
        RunUntil(static () => Map.pinsNeedingDoFeedback.Count > 1);
        RunSeconds(2);

        // taps twice where the entry button will appear. The first tap must end the animations and open the panel
        TapTwice(entryButtonPosition);
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        Assert.Empty(Map.pinsNeedingDoFeedback);

        // the second tap must not enter the auction, which would cost energy
        Assert.Equal(energy, Player.playerWallet.energy);
    }

    /// <summary>Opens the map and the panel of its first pin. If there are new pins, the map first shows their animations.</summary>
    static void OpenPanelOfFirstPin() => HelperCore.GoToMapPin("Auction_Core_1", enterPin: true);

    /// <summary>Opens the panel of the first pin, returns to the city, and returns where the panel's entry button was on the screen.</summary>
    Vector2 FindEntryButtonOfFirstPin()
    {
        OpenPanelOfFirstPin();
        WaitForPage(MapPageNames.AuctionInfo);
        RunSeconds(1);
        var position = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons[0].Rect.WorldBounds.Centre;
        GoBackToMap();
        GoBackToCity();
        return position;
    }

    [Fact]
    public void Direct_links_to_map_pins_skip_animations_and_open_working_panels()
    {
        StartInCity();

        // without the animations, no pin may be marked as new
        GoDirectlyToPin("BigFive_lost_temple");
        Assert.DoesNotContain(Map.gameplayPins, static pin => pin.gameplayPinSaveData.newNotification);

        // each Big 5 pin must still have saved which items of its collection the player has found, and their number
        Assert.All(Map.gameplayPins.OfType<BigFiveGameplayPin>(), static pin =>
        {
            var foundItemIds = pin.gameplayPinSaveData.specificValues!;
            Assert.Equal(pin.gameplayPinSaveData.countValue, foundItemIds.Count);
        });

        CheckLinkSelectsAuctionInPanel();
        CheckSelectedAuctionIsKept();
        CheckPanelLeadsToCollections();
    }

    /// <summary>Follows a link to one of the four auctions that the pin for all collections offers. The panel must select this auction.</summary>
    void CheckLinkSelectsAuctionInPanel()
    {
        HelperCore.GoToAuctionPin("all_collections_common", skipsAnimation: true, enterPin: true);
        RunUntil(() => World.Scenes.Find<CellCollectionView>() is not null);
        Assert.Equal("all_collections_common", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);
    }

    /// <summary>Selects the auction of another tab, opens the net worth page and returns. The auction must still be selected.</summary>
    void CheckSelectedAuctionIsKept()
    {
        Press(World.Scenes.Find<AllCollectionsPreAuctionView>()!.tabGroup.GetTab("legendary_collections")!);
        Press("net worth");
        RunSteps(100);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("all_collections_legendary", GameData.Gameplay.selectedAuction.id);
        RunSeconds(1);
    }

    /// <summary>Presses the button on a collection's card, which must lead to the building with the collections.</summary>
    void CheckPanelLeadsToCollections()
    {
        Press(World.Scenes.Find<CellCollectionView>()!.collectionButton);
        WaitForPage(CollectionPageNames.MainPage);
    }

    [Fact]
    public void Expired_auction_panel_stays_open_briefly_after_the_energy_popup_closes()
    {
        StartInCity();
        OpenMap();
        var pin = Map.GetPinOnMap("Hidden_1")!;

        // the auction ends while the popup that sells energy is open above its panel. The popup must stay open
        EndAuctionIn(seconds: 5);
        OpenPanel(pin);
        OpenEnergyPopup();
        RunSeconds(10);
        Assert.Equal(StorePageNames.MissingCurrency, Pages.GetCurrentPopup());

        // when the popup is closed, the panel must stay open for at least five seconds, and then close by itself
        GoBack();
        RunSeconds(5);
        Assert.Equal(MapPageNames.AuctionInfo, Pages.currentPage);
        WaitForPage(MapPageNames.Map);

        // if the player spends a long time in the settings instead, the panel must already be closed afterwards
        EndAuctionIn(seconds: 5);
        OpenPanel(pin);
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);
        Assert.Equal(MapPageNames.Map, Pages.currentPage);

        // despite its name, durationTime is the moment at which the auction ends
        void EndAuctionIn(int seconds) =>
            pin.gameplayPinSaveData.durationTime = GameTimeController.GetServerCurrentTime().AddSeconds(seconds);
    }

    /// <summary>Opens the popup that sells energy, as if the player had too little for something.</summary>
    static void OpenEnergyPopup()
    {
        var unaffordablePrice = Currencies.CreateCost(CurrencyType.ENERGY, Player.playerWallet.energy + 1);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: unaffordablePrice));
    }

    [Fact]
    public void Auction_panel_shows_the_price_of_the_next_entry()
    {
        StartInCity();
        OpenMap();

        // the price of each entry comes from the settings. If all prices were the same, this test would prove nothing
        var auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("hidden_1")!;
        var maxEntries = auction.GetLargestNumEntries();
        int[] prices = [.. Enumerable.Range(1, maxEntries).Select(entry => auction.GetCostForCurrentNumEntries(entry)!.cost[0].price)];
        Assert.True(prices.Distinct().Count() > 1, string.Join(' ', prices));

        // before each entry, the panel must show its price
        for (var previousEntries = 0; previousEntries < maxEntries; previousEntries++)
        {
            var panel = OpenPanelAfterEntries(previousEntries, minutesUntilNewEntries: 30);
            AssertOffersEntry(panel, isExpected: true);
            AssertEntryPrice(panel, prices[previousEntries]);
            GoBackToMap();
        }

        // after the last entry, the player can't enter again, because the auction ends before there are new entries
        var closedPanel = OpenPanelAfterEntries(maxEntries, minutesUntilNewEntries: 120);
        AssertOffersEntry(closedPanel, isExpected: false);
        GoBackToMap();

        CheckPaidEntryCanBeUsedLater(maxEntries);
    }

    BasePreAuctionView OpenAuctionPanel => World.Scenes.FindAll<BasePreAuctionView>().Single(static view => view.transition.hasEntered);

    /// <summary>Opens the panel for a player without energy who has already entered the auction a number of times.</summary>
    /// <param name="minutesUntilNewEntries">The time until the player gets all entries again, and the next one has the first price.</param>
    BasePreAuctionView OpenPanelAfterEntries(int previousEntries, int minutesUntilNewEntries)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var timeOfNewEntries = now.AddMinutes(minutesUntilNewEntries);
        Player.playerGameplayData.SetAuctionData([new() { auctionId = "hidden_1", numEntries = previousEntries, endDateTime = timeOfNewEntries }]);

        // the player receives the next energy in 10 seconds
        Player.playerWallet.energy = 0;
        Player.playerWallet.nextWinEnergy = now.AddSeconds(10);
        OpenPanel(Map.GetPinOnMap("Hidden_1")!);
        return OpenAuctionPanel;
    }

    /// <summary>Checks whether the player can enter the auction. If not, the panel must say that all entries are used up.</summary>
    static void AssertOffersEntry(BasePreAuctionView panel, bool isExpected)
    {
        Assert.Equal(isExpected, panel.painelButtons.IsActiveSelf);
        Assert.Equal(isExpected, panel.painelCooldown.IsActiveSelf);
        Assert.Equal(!isExpected, panel.soldOutText.IsActiveSelf);
    }

    /// <summary>Checks the price on the button, and the countdown until the player has enough energy for it. The player has no energy at first.</summary>
    void AssertEntryPrice(BasePreAuctionView panel, int expectedPrice)
    {
        Assert.Equal(expectedPrice, panel.enterAuctionButtons[0].costsData![0].price);

        // the player receives one energy at a time, always after the same number of seconds
        var firstEnergyTime = Player.playerWallet.nextWinEnergy!.Value;
        var secondsForOtherEnergy = (expectedPrice - 1) * GameData.EconomySettings.secondsToWinEnergy;
        Assert.Equal(firstEnergyTime.AddSeconds(secondsForOtherEnergy), panel.energyTimer.GetEndDateTime());

        // the countdown must disappear when the player has more than enough energy
        Player.playerWallet.energy = 200;
        Send(new OnWalletUpdated());
        Assert.False(panel.energyTimerRow.IsActiveSelf);
    }

    /// <summary>Pays for an entry whose auction never opens, as if the game had been closed. The player must be able to use this entry later.</summary>
    void CheckPaidEntryCanBeUsedLater(int maxEntries)
    {
        // the server takes the price, and returns a record with the id of the paid entry; the test ignores the rest of the response
        var payment = AuctionRequests.GetAuction(auctionConfigId: "hidden_1", pinConfigId: "Hidden_1",
            TutorialStageType.None, hasDiscount: false, paymentCurrency: nameof(CurrencyType.ENERGY));
        var recordWithPaidEntry = WaitForTask(payment).Result!.auctionCooldown!;

        // in the game, no other entry is left, and the player has no energy to pay for one
        recordWithPaidEntry.numEntries = maxEntries;
        Player.playerWallet.energy = 0;
        Player.playerGameplayData.SetAuctionData([recordWithPaidEntry]);

        // so only the paid entry can open the auction
        OpenPanel(Map.GetPinOnMap("Hidden_1")!);
        RunSeconds(1);
        Press(OpenAuctionPanel.enterAuctionButtons[0]);
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is { IsAuctionRunning: true });
    }

    [Fact]
    public void Map_animates_new_pins_before_upgraded_ones()
    {
        StartInCity();
        OpenMap();

        // chooses one pin that will be new, and two that will be upgraded
        var visibleSigns = FindPinsWithVisibleSign();
        var storagePins = Map.gameplayPins.FindAll(static pin => pin is StorageGameplayPin && pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED);
        var newPin = storagePins[0];
        var upgradedPins = storagePins[1..3];
        ReturnToCity();

        // on the player's last visit, one pin was locked, and two showed no progress
        newPin.gameplayPinSaveData.pinState = PinGameplayState.BLOCKED;
        newPin.gameplayPinSaveData.enabledDate = null;
        upgradedPins.ForEach(static pin => pin.gameplayPinSaveData.countValue = 0);
        HelperCore.GoToMap();

        // the new pin must appear first, and then both upgraded pins must show their arrow
        RunUntil(() => newPin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED);
        Assert.All(upgradedPins, static pin => Assert.False(pin.pinReferences.textUpgradeFeedback.IsActiveSelf));
        RunUntil(() => upgradedPins.TrueForAll(static pin => pin.pinReferences.textUpgradeFeedback.IsActiveSelf));
        WaitForPage(MapPageNames.Map);

        // all three pins must now be marked as new, and show their progress
        Assert.All([newPin, .. upgradedPins], static pin =>
        {
            Assert.True(pin.gameplayPinSaveData.newNotification);
            Assert.True(pin.gameplayPinSaveData.countValue > 0);
        });

        // the animations must not have hidden any sign
        RunSeconds(1);
        Assert.Equal(visibleSigns, FindPinsWithVisibleSign());

        CheckTapEndsUpgradeAnimation(newPin);
    }

    /// <summary>Opens the map when a pin has been upgraded, and taps during its animation. The animation must end, and not begin again.</summary>
    void CheckTapEndsUpgradeAnimation(BaseGameplayPin upgradedPin)
    {
        ReturnToCity();
        upgradedPin.gameplayPinSaveData.countValue = 0;
        HelperCore.GoToMap();
        RunUntil(() => Map.pinsNeedingDoFeedback.Contains(upgradedPin));
        RunSeconds(1);

        World.TapAt(World.Ui.ScreenSizeInPixels / 2);
        WaitForPage(MapPageNames.Map);
        RunSeconds(1);
        Assert.Equal(MapPageNames.Map, Pages.currentPage);
        Assert.True(upgradedPin.gameplayPinSaveData.countValue > 0);
    }

    static List<BaseGameplayPin> FindPinsWithVisibleSign() => Map.gameplayPins.FindAll(static pin => pin.pinReferences.pinScaleTransition.hasEntered);

    [Fact]
    public void Pin_of_an_auction_invitation_gets_the_nearest_free_position()
    {
        StartInCity();
        OpenMap();
        const MapPinType invitationType = MapPinType.BIG_FIVE_COLLECTION;
        var map = Map.mapController!;
        var latestPin = Map.GetLastProgressionPinOnMap()!;

        // such pins can only appear at numbered positions from the settings, of which one must be free at first
        var nearestPosition = FindNearestFreePosition();
        Assert.NotNull(nearestPosition);

        // puts an unlocked pin at this position, which must then be taken for all other pins
        var invitationPin = Map.gameplayPins.Find(static pin => pin.gameplayPinData.mapPinType == invitationType)!.gameplayPinSaveData;
        invitationPin.pinState = PinGameplayState.ENABLED;
        invitationPin.pinTypeOrder = nearestPosition;
        Assert.NotEqual(nearestPosition, FindNearestFreePosition());
        Assert.True(IsTakenFor("another pin"));
        Assert.False(IsTakenFor(invitationPin.pinId));

        // locks the pin, which must make its position free again
        invitationPin.pinState = PinGameplayState.BLOCKED;
        Assert.Equal(nearestPosition, FindNearestFreePosition());

        // removes all positions from the settings, after which none may be free
        var allPositions = GameData.MapPinSettings.GetLimitCanShowByPinType(invitationType).ShowLimit!.showLimit;
        allPositions.Clear();
        Assert.Null(map.GetAvailablePosition(invitationType));

        int? FindNearestFreePosition() => map.GetAvailablePositionNearPin(invitationType, latestPin);

        bool IsTakenFor(string pinId) => map.CheckRepeatedPosition(invitationType, nearestPosition, ignorePinId: pinId);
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
        OpenPanelWithTap(pin);
        RunSteps(100);

        // the view of a single item must close first
        Press(World.Scenes.Find<ComponentPreAuctionScavengeHuntView>()!.itemsIcons[0]);
        RunUntil(static () => Map.itemInfoView!.itemInfoTransition.hasEntered);
        RunSeconds(1);
        GoBack();
        Assert.False(Map.itemInfoView!.itemInfoTransition.hasEntered);

        // the way back from the net worth page must lead to the panel, whose pin must still be the only one with a visible sign
        Press("net worth");
        RunSteps(100);
        Assert.NotEqual(MapPageNames.AuctionInfo, Pages.currentPage);
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal([pin], Map.gameplayPins.FindAll(static mapPin => mapPin.pinReferences.pinScaleTransition.hasEntered));

        // if a new level unlocks a pin while the panel is open, the pin must appear when the panel is closed
        Assert.Null(Map.GetPinOnMap("Guess_2"));
        SetLevelInGame(16);
        GoBack();
        RunUntilPinAppears("Guess_2");

        // if a new level unlocks a pin while the map is opening, the pin must appear, too
        HelperCore.GoToMap();
        RunUntil(static () => GameData.CityAnimation.IsRunning);
        StepWorld(10);
        SetLevelInGame(26);
        RunUntilPinAppears("Guess_3");
    }

    [Theory]
    [InlineData("Auction_Core_1")]
    [InlineData("Category_toys")]
    public void Open_auction_panel_updates_the_number_of_discovered_items(string pinId)
    {
        StartInCity();
        OpenMap();
        OpenPanel(Map.GetPinOnMap(pinId)!);

        // empties the album, which contains the items that the player has discovered
        var catalog = GameData.Catalog;
        catalog.FillRuntimeData(catalogSaveData: [], collectedRewards: catalog.collectedMilestones, databaseItems: GameData.Items);
        Send(new OnPlayerDataChanged());

        // the panel must now say "0 of" the number of items that this auction offers
        Assert.Contains(World.Scenes.FindAll<Text>(), static text => text.Content.StartsWith("0 of", StringComparison.Ordinal));
    }

    [Fact]
    public void Double_tap_when_buying_a_map_pin_does_not_enter_its_auction()
    {
        const string denverPinId = "Auction_Core_7";
        StartInCityWith(static player =>
        {
            // the player hasn't bought the pin yet, but has reached the level for it
            player.playerStatus.level = 12;
            player.playerGameplayData.GetMapPinStateData(denverPinId)!.isBought = false;
        });
        OpenMap();
        OpenPanel(Map.GetPinOnMap(denverPinId)!);
        RunSteps(100);

        // the first tap buys the pin, after which the button for entering the auction appears at the same place
        var buyButton = World.Scenes.Find<ComponentPreAuctionUnlockRequirements>()!.purchasePinButton;
        var buttonPosition = buyButton.Rect.WorldBounds.Centre;
        World.TapAt(buttonPosition);
        RunUntil(HasEntryButtonAppeared);

        // a second tap at once must not enter the auction
        World.TapAt(buttonPosition);
        RunSeconds(1);
        Assert.False(GameData.Gameplay.hasEntered);

        // a later tap must enter the auction
        World.TapAt(buttonPosition);
        RunUntil(static () => GameData.Gameplay.hasEntered);

        bool HasEntryButtonAppeared()
        {
            var shownButton = World.Ui.Input.FindElementAt(buttonPosition)?.GetInParents<CostButtonUI>();
            return shownButton is not null && shownButton != buyButton;
        }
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
        for (var action = 0; action < 160; action++)
        {
            // takes the player's energy, so that no auction can start
            Player.playerWallet.energy = 0;
            if (IsCityIdle)
                OpenMapWithLockedPins();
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

        // the map must still open, and react to a tap
        OpenMap();
        OpenPanelWithTap(Map.GetLastProgressionPinOnMap()!);
    }

    /// <summary>Opens the map as if the player had never seen any unlocked pin, so that the animations of all pins are played again.</summary>
    static void OpenMapWithLockedPins()
    {
        HelperCore.GoToMap();
        foreach (var record in Map.mapGameplayPinsSaveData)
        {
            record.pinState = PinGameplayState.BLOCKED;
            record.enabledDate = null;
        }
    }

    /// <summary>Presses the back key, taps a pin, drags the map, or taps any position. The last action is the most frequent one.</summary>
    void PerformRandomAction()
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        var position = new Vector2(random.NextSingle(), random.NextSingle()) * screenSize;
        var action = random.Next(6);
        if (action == 0)
            GoBack();
        else if (action == 1 && Map.gameplayPins.Count > 0)
            TapRandomPin();
        else if (action == 2)
            DragMap(from: position, to: screenSize - position);
        else
            World.Tap(new(position, 0));
    }

    void TapRandomPin()
    {
        var pin = Map.gameplayPins[random.Next(Map.gameplayPins.Count)];
        World.Tap(World.Cameras.WorldToScreen(pin.Object.Position));
    }

    void DragMap(Vector2 from, Vector2 to)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from));
        StepWorld(2);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, to));
        StepWorld(2);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, to));
    }
}

/// <summary>Tests the scavenge hunts, for a player who has found all their items.</summary>
public sealed class ScavengeHuntTests() : MapGameTest(SamplePlayerProgress.Full)
{
    ComponentPreAuctionScavengeHuntView HuntView => World.Scenes.Find<ComponentPreAuctionScavengeHuntView>()!;

    /// <summary>Opens the panel of a pin, and collects the reward of its hunt. Checks the amount, and that the reward can't be collected again.</summary>
    /// <param name="expectedReward">The number of coins that the player must receive.</param>
    /// <param name="pressCollectButton">Presses one of the two buttons that collect the reward.</param>
    void CollectReward(string pinId, int expectedReward, Action pressCollectButton)
    {
        OpenPanel(Map.GetPinOnMap(pinId)!);
        RunSteps(100);
        var expectedCoins = Player.playerWallet.Coins + expectedReward;
        pressCollectButton();
        RunUntil(() => HuntView.collectedNote.IsActiveSelf);
        RunSeconds(1);
        Assert.Equal(expectedCoins, Player.playerWallet.Coins);

        // both buttons must be gone
        Assert.False(HuntView.collectButton.Object.IsActiveSelf);
        Assert.False(HuntView.collectWithAdButton.Object.IsActiveSelf);

        AssertSameCurrenciesOnServer();
        GoBackToMap();
    }

    [Fact]
    public void Watching_an_ad_doubles_the_reward_of_a_scavenge_hunt()
    {
        // the rewards in the settings of the two hunts, in coins
        const int DenverReward = 6_400, DetroitReward = 19_000;
        StartInCity();
        OpenMap();

        // collects the first reward with an ad, which must double it
        CollectReward("Auction_Core_7", expectedReward: 2 * DenverReward, () =>
        {
            Press(HuntView.collectWithAdButton);
            WatchAd();
        });

        // for the second reward, the game must not offer an ad again
        CollectReward("Auction_Core_13", expectedReward: DetroitReward, () =>
        {
            Assert.False(HuntView.collectWithAdButton.Object.IsActiveSelf);
            Press(HuntView.collectButton);
        });
    }
}
