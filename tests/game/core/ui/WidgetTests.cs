namespace Tests.Game.Core.Ui;

/// <summary>Tests buttons with a price or an ad, progress bars, timers and tabs.</summary>
public sealed class WidgetTests : UiTest
{
    /// <summary>The sounds, visits to the store and ads that were requested.</summary>
    readonly List<GameEvent> sentEvents = [];

    public WidgetTests()
    {
        EventManager.Instance.AddListener<TriggerAudio>(sentEvents.Add);
        EventManager.Instance.AddListener<TriggerBuyMoreStore>(sentEvents.Add);
        EventManager.Instance.AddListener<TriggerShowAd>(sentEvents.Add);
    }

    static CostData CreateCoinCost(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };

    [Fact]
    public void Cost_button_opens_the_store_if_the_player_cannot_pay()
    {
        var bought = 0;
        GameData.Wallet.Coins = 99;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(100), () => bought++, name: "buy");

        // a button that doesn't lead to the store does nothing
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        StepWorld();
        Tap("buy");
        Assert.Equal(0, bought);
        Assert.Empty(sentEvents);

        // one that does offers the missing coins there
        button.SetSourcePage(canGoToStore: true, sourcePage: "IN_SHOP");
        Tap("buy");
        var store = Assert.Single(sentEvents.OfType<TriggerBuyMoreStore>());
        Assert.Equal(0, bought);
        Assert.Equal("IN_SHOP", store.sourcePage);
        Assert.Equal("SC", store.storeSession);
        Assert.Equal(100, store.costData!.price);
        Assert.False(store.goDirectlyToStore);

        // with enough coins, the player can buy
        GameData.Wallet.Coins = 100;
        button.FillCheckCostButton(() => bought++, "Buy", CreateCoinCost(100));
        Tap("buy");
        Assert.Equal(1, bought);

        // the price is coloured while the player can't pay it
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        button.updateStatus = true;
        foreach (var coins in (int[])[99, 100, 99])
        {
            GameData.Wallet.Coins = coins;
            StepWorld();
            var isPriceColoured = button.buttonUI.valueText!.Content.Contains("<color=");
            Assert.Equal(coins < 100, isPriceColoured);
        }

        // a disabled button does nothing, even if the player has enough coins
        GameData.Wallet.Coins = 100;
        StepWorld();
        button.DisableButton(disable: true);
        Tap("buy");
        Assert.Equal(1, bought);
    }

    [Fact]
    public void Hovered_cost_button_keeps_its_colour_and_allocates_no_memory()
    {
        GameData.Wallet.Coins = 100;
        var gold = new Colour(1, 0.9f, 0.5f);
        var button = Screen.AddCostButton("Buy", name: "buy");
        button.currencySpecial = CurrencyType.SC;
        button.currencySpecialColor = gold;
        button.updateStatus = true;
        button.SetSourcePage(canGoToStore: true, sourcePage: "IN_SHOP");
        button.FillCheckCostButton(() => GameData.Wallet.Coins -= 60, "Buy", CreateCoinCost(60));

        // buys once for 60 of 100 coins, and leaves the pointer on the button
        Tap("buy");
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, GetCentreOf("buy") + Vector2.One));
        StepWorld(2);
        Assert.Equal(ControlState.Hovered, button.buttonUI.button.State);
        Assert.Equal(gold, button.buttonUI.buttonImage!.Tint); // the special colour for prices in coins
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(50)));

        // the remaining 40 coins aren't enough, so the button opens the store
        Tap("buy");
        Assert.Equal(40, GameData.Wallet.Coins);
        Assert.Equal(60, Assert.Single(sentEvents.OfType<TriggerBuyMoreStore>()).costData!.price);
    }

    [Fact]
    public void Double_tap_that_buys_a_slot_presses_no_button_behind_it()
    {
        var presses = 0;
        var bought = 0;
        GameData.Wallet.Gems = 100;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => presses++));
        var slot = WorkshopSlotFactory.PurchasableSlotTemplate.Take(Screen);
        slot.InitializeSlot(Currencies.CreateCost(CurrencyType.HC, 5), () => bought++, canPurchase: true);

        // waits until the button accepts taps, because it has just appeared
        StepWorld(90);
        var position = slot.buySlotButton.Rect.WorldBounds.Centre;

        // the first tap buys the slot, which then disappears; the second one must not reach the button behind it
        Tap(position);
        StepWorld(20);
        Tap(position);
        Assert.Equal(1, bought);
        Assert.Equal(0, presses);
    }

    [Fact]
    public void Cost_button_is_enabled_as_soon_as_the_player_can_pay()
    {
        GameData.Wallet.Coins = 0;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(100), static () => { }, name: "buy");
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        StepWorld();
        Assert.False(button.buttonUI.button.IsInteractable);

        // the game sends this event whenever the player's balance has changed
        GameData.Wallet.Coins = 100;
        EventManager.Instance.DispatchEvent(new OnWalletUpdated());
        Assert.True(button.buttonUI.button.IsInteractable);
    }

    [Fact]
    public void Button_with_a_level_requirement_works_only_from_that_level()
    {
        List<int> levelsAtEntry = [];
        var button = Screen.AddCostButton("Enter", name: "enter");
        var requiredLevel = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" };
        foreach (var level in (int[])[4, 5])
        {
            GameData.PlayerStatus.level = level;
            button.FillCheckRequirementButton(() => levelsAtEntry.Add(level), "Enter", requiredLevel);
            Tap("enter");
        }

        Assert.Equal([5], levelsAtEntry);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(5, 0, 0)]
    [InlineData(5, 10, 0.5f)]
    public void Progress_bar_with_a_total_of_zero_is_empty(int value, int total, float expectedFill)
    {
        var bar = Screen.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        bar.fillImage = Screen.AddEmptyPicture(10);
        bar.SetValues(value, total, force: true);
        Assert.Equal(expectedFill, bar.fillBar!.GetFillBarValue());
        Assert.Equal(expectedFill, bar.fillImage.FillFraction);
    }

    [Fact]
    public void Progress_bar_stops_at_full_if_the_value_exceeds_the_total()
    {
        var bar = Screen.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom);
        bar.SetTargetFillValue(55 / 50f);
        StepWorld(240);
        Assert.Equal(1, bar.GetFillBarValue());
        Assert.True(bar.FillIsComplete());
    }

    [Fact]
    public void Free_cost_button_is_free_for_only_one_use()
    {
        var used = 0;
        var button = Screen.AddCostButton("Open", CreateCoinCost(100), () => used++, name: "open");
        button.SetIsFreeButton();

        // only the first tap must be free
        Tap("open");
        Tap("open");
        Assert.Equal(1, used);
        Assert.False(button.IsFree());
    }

    [Fact]
    public void Price_for_skipping_a_waiting_time_falls_as_time_passes()
    {
        GameData.EconomySettings.costsPerMinutes = [new() { minutes = 10, value = 5 }, new() { minutes = 60, value = 20 }];
        var end = new DateTime(2026, 1, 1, 12, 0, 0);
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-35));
        var button = Screen.AddCostButton("Hurry");
        button.FillCheckTimeHcCostButton(() => { }, "Hurry", end);

        // 35 minutes are in the middle between 10 and 60, and so is the price, rounded up from 12.5
        Assert.Equal(13, button.costsData![0].price);

        // the lowest price remains for less than 10 minutes
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-3));
        StepWorld();
        Assert.Equal(5, button.costsData[0].price);
    }

    /// <param name="change">
    /// How the button changes before the taps: it was hidden and is shown, it gets another label, or its price was in coins and is now in gems.
    /// </param>
    [Theory]
    [InlineData("shown")]
    [InlineData("filled anew")]
    [InlineData("in coins before")]
    public void Gem_button_ignores_taps_just_after_it_appears_or_changes(string change)
    {
        GameData.Wallet.Coins = 1000;
        GameData.Wallet.Gems = 1000;
        var usesBeforeChange = 0;
        var usesAfterChange = 0;
        var isHiddenBefore = change == "shown";
        var newLabel = change == "filled anew" ? "Next" : "Finish";
        var gemCost = Currencies.CreateCost(CurrencyType.HC, 5);
        var button = Screen.AddCostButton("Finish", name: "finish");
        button.buttonUI.Object.Rect!.SizeDelta = new(200, 60);

        // before the change, the button is hidden, or has another action
        var costBefore = change == "in coins before" ? CreateCoinCost(5) : gemCost;
        button.FillCheckCostButton(() => usesBeforeChange++, "Finish", costBefore);
        if (isHiddenBefore)
        {
            button.FillCheckCostButton(() => usesAfterChange++, "Finish", gemCost);
            button.Object.SetActive(false);
        }

        StepWorld(70);
        Tap(button.Rect.WorldBounds.Centre);

        // the player taps the same place again while the button appears or changes
        if (isHiddenBefore)
            button.Object.SetActive(true);
        else
            button.FillCheckCostButton(() => usesAfterChange++, newLabel, gemCost);
        for (var taps = 0; taps < 12; taps++)
            Tap(button.Rect.WorldBounds.Centre);

        // only a visible button was used by the tap before the change
        Assert.Equal(isHiddenBefore ? 0 : 1, usesBeforeChange);
        Assert.Equal(0, usesAfterChange);

        // a moment later, the button works
        StepWorld(30);
        Assert.Equal(Vector3.One, button.Object.LocalScale);
        Tap("finish");
        Assert.Equal(1, usesAfterChange);
    }

    [Fact]
    public void Disabled_button_has_dark_text_with_enough_contrast()
    {
        var button = Screen.AddButton(ButtonStyle.Primary, "Buy");
        var label = ButtonFactory.GetLabel(button);
        var enabledStyle = label.Style;
        button.IsInteractable = false;

        // the text is darker than the button, while that of other buttons is white
        var background = button.Object.Get<BoxGraphic>()!.Style.GradientBottomColour!.Value;
        Assert.True(label.Style.Colour.G < 0.6f * background.G);

        // the contrast that WCAG 2 demands for texts
        var contrast = (GetLuminance(background) + 0.05f) / (GetLuminance(label.Style.Colour) + 0.05f);
        Assert.True(contrast >= 4.5f);

        // the text gets its first colours back, even if the disabled button has had another style meanwhile
        button.SetStyle(ButtonStyle.Gems);
        button.SetStyle(ButtonStyle.Primary);
        button.IsInteractable = true;
        Assert.Equal(enabledStyle, label.Style);

        // a grey button that can be pressed has the same dark text
        button.SetStyle(ButtonStyle.Disabled);
        Assert.Equal(Theme.DisabledTextColour, label.Style.Colour);
        button.SetStyle(ButtonStyle.Primary);
        Assert.Equal(enabledStyle, label.Style);

        static float GetLuminance(Colour colour) => 0.2126f * GetLight(colour.R) + 0.7152f * GetLight(colour.G) + 0.0722f * GetLight(colour.B);

        // converts a channel of a colour, as it is stored, to the amount of light on the screen
        static float GetLight(float channel) => MathF.Pow((channel + 0.055f) / 1.055f, 2.4f);
    }

    [Fact]
    public void Waiting_time_cannot_be_skipped_in_its_last_seconds()
    {
        GameData.Wallet.Gems = 1000;
        var end = new DateTime(2026, 1, 1, 12, 0, 0);
        var paid = 0;
        GameTimeController.SetServerCurrentTime(end.AddSeconds(-8));
        var button = Screen.AddCostButton("Hurry", name: "hurry");
        button.FillCheckTimeHcCostButton(() => paid++, "Hurry", end);
        Tap("hurry");

        // 8 seconds before the end, the tap has worked; 2 seconds before it, the button is disabled
        GameTimeController.SetServerCurrentTime(end.AddSeconds(-2));
        StepWorld();
        Tap("hurry");
        Assert.Equal(1, paid);
        Assert.Equal(ControlState.Disabled, button.buttonUI.button.State);

        // the button for an ad is only shown if the ad saves at least a minute; it is now 2 seconds before "end"
        GameData.AdsState.hasRewardedAdAvailable = true;
        var ad = Screen.AddAdButton("Watch", "Slot~Rent");
        ad.FillAdButton(static _ => { });
        foreach (var (secondsAfterEnd, isShown) in new[] { (61, true), (8, false), (90, true) })
        {
            ad.SetHurryTextFromMinutes(hurryReductionMinutes: 0, end.AddSeconds(secondsAfterEnd));
            StepWorld(2);
            Assert.Equal(isShown, ad.Object.IsActiveInHierarchy);
        }

        // sets the button's time while the interface is hidden; the button must still disappear in time
        Screen.SetActive(false);
        ad.SetHurryTextFromMinutes(hurryReductionMinutes: 0, end.AddSeconds(90));
        Screen.SetActive(true);
        GameTimeController.SetServerCurrentTime(end.AddSeconds(45));
        StepWorld(3);
        Assert.False(ad.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Ad_button_gives_its_reward_once_and_only_for_its_own_ad()
    {
        GameData.AdsState.hasRewardedAdAvailable = true;
        var watched = 0;
        Screen.AddAdButton("Watch", "Slot~Rent").FillAdButton(_ => watched++);
        StepWorld();
        Tap("Watch");
        Assert.Equal("Slot~Rent", Assert.Single(sentEvents.OfType<TriggerShowAd>()).adLocation);

        // two other ads end first, and the end of the button's own ad is reported twice
        foreach (var (location, type) in new[]
            { ("Other", AdType.VIDEO), ("Slot~Rent", AdType.INTERSTITIAL), ("Slot~Rent", AdType.VIDEO), ("Slot~Rent", AdType.VIDEO) })
            EventManager.Instance.DispatchEvent(new OnShowAdEnd(location, type, isWatchedUntilEnd: true));
        Assert.Equal(1, watched);
    }

    [Fact]
    public void Completed_ad_rewards_only_the_ad_button_that_started_it()
    {
        GameData.AdsState.hasRewardedAdAvailable = true;
        var paid = new List<string>();
        foreach (var name in (string[])["first", "second"])
        {
            Screen.AddAdButton(name, "Slot~Rent").FillAdButton(_ => paid.Add(name));

            // waits until the button accepts taps, because the second one appears below the pointer
            StepWorld(70);
            Tap(name);
            EventManager.Instance.DispatchEvent(new OnShowAdStart("Slot~Rent", AdType.VIDEO));
        }

        // only the button that was tapped last has started this ad
        EventManager.Instance.DispatchEvent(new OnShowAdEnd("Slot~Rent", AdType.VIDEO, isWatchedUntilEnd: true));
        Assert.Equal(["second"], paid);
    }

    [Fact]
    public void Ad_with_a_price_is_shown_only_if_allowed_and_affordable()
    {
        GameData.AdsState.hasRewardedAdAvailable = true;
        var button = Screen.AddCostAndAdButton("look");
        button.costButtonUI.SetSourcePage(canGoToStore: false, sourcePage: "");

        // the ad costs 50 coins; only the third tap shows it, because the player has the coins and the ad is allowed
        foreach (var (coins, isAllowed, expectedAds) in new[] { (0, true, 0), (50, false, 0), (50, true, 1) })
        {
            GameData.Wallet.Coins = coins;
            button.FillButton(() => isAllowed, static _ => { }, "Look", CreateCoinCost(50), "Map~Look");
            StepWorld();
            Tap("look");
            Assert.Equal(expectedAds, sentEvents.OfType<TriggerShowAd>().Count());
        }

        Assert.EndsWith("Look", button.costButtonUI.buttonUI.textButton!.Content);

        // of the three taps, only the two with enough coins have played a sound
        Assert.Equal(2, sentEvents.OfType<TriggerAudio>().Count());
    }

    [Fact]
    public void A_timer_ends_once_and_may_be_started_again_by_its_callback()
    {
        var ends = 0;
        var timer = Screen.AddTimer();
        GameTimeController.SetServerCurrentTime(new DateTime(2026, 1, 1));

        // the end has already passed when the timer starts, so it ends in the next step
        timer.SetTimer(new DateTime(2026, 1, 1).AddSeconds(-5), RestartOnce);
        Assert.Equal(0, ends);
        Assert.Equal("0s", timer.timerText!.Content);
        StepWorld();
        Assert.Equal(1, ends);

        // its callback has started it again for about a second; from one second on, the text has two digits
        Assert.Equal("01s", timer.timerText.Content);
        StepWorld(70);
        Assert.Equal(2, ends);
        Assert.True(timer.IsStopped());
        Assert.Equal("0s", timer.timerText.Content);

        void RestartOnce()
        {
            ends++;
            if (ends > 1)
                return;

            // the text leaves out the fraction of the second, and shows 01s
            var newEnd = GameTimeController.GetServerCurrentTime().AddSeconds(1.02);
            timer.SetTimer(newEnd, RestartOnce);
        }
    }

    [Fact]
    public void Timer_does_not_end_while_paused_and_is_cancelled_by_deactivation()
    {
        var ends = 0;
        var now = new DateTime(2026, 1, 1);
        var timer = Screen.AddTimer(hasRing: true);
        GameTimeController.SetServerCurrentTime(now);

        // 25 of 100 seconds are left, so three quarters of the ring are filled
        timer.SetTimer(now.AddSeconds(25), () => ends++, totalTime: TimeSpan.FromSeconds(100));
        Assert.Equal(0.75f, timer.fillBarImage!.FillFraction);

        // the end passes while the timer is paused
        timer.SetPauseTimer(true);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(30));
        StepWorld(2);
        Assert.Equal(0, ends);
        Assert.Equal("25s", timer.timerText!.Content);

        // the timer ends as soon as it continues
        timer.SetPauseTimer(false);
        StepWorld();
        Assert.Equal(1, ends);
        Assert.True(timer.IsStopped());

        // deactivated for a moment, the timer stops without calling its callback
        timer.SetTimer(now.AddSeconds(31), () => ends++);
        timer.Object.SetActive(false);
        timer.Object.SetActive(true);
        StepWorld(90);
        Assert.Equal(1, ends);
        Assert.Equal("0s", timer.timerText.Content);
    }

    [Fact]
    public void Locked_tab_reports_taps_instead_of_being_selected()
    {
        var events = new List<string>();
        var group = Screen.AddTabs(("a", "A"), ("b", "B"), ("c", "C"));
        group.Rect.SizeDelta = new(300, 50);
        group.onSelectTabChange.Add(tab => events.Add(tab.id));
        group.onLockedTabSelected.Add(tab => events.Add("locked " + tab.id));
        group.tabs[2].SetTabState(Tab.TabState.LOCKED, force: true);

        // the first tab is selected at the start; the second tap on "b" must report nothing, because this tab is selected already
        StepWorld();
        foreach (var tab in new[] { "b", "b", "c", "b" })
            Tap(tab);

        // after a tap on a locked tab, the selected tab can be selected again
        Assert.Equal(["a", "b", "locked c", "b"], events);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(4, 2)]
    public void Progress_bar_marks_show_whether_they_have_been_reached(int stopCount, int reachedStops)
    {
        var bar = Screen.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom);
        var trail = bar.Object.Add<TrailController>(trail =>
        {
            trail.fillBar = bar;
            trail.content = bar.Object;
            trail.trailCheckItemPrefab = new("stop", static parent => parent.AddChild("stop").Add<TrailCheckItem>());
        });
        StepWorld();
        trail.CreateTrailItems(stopCount, startAtTheTip: false);
        trail.SetTrailProgress(reachedStops);
        StepWorld(120);

        var expectedFill = stopCount == 0 ? 0 : reachedStops / (float)stopCount;
        var expectedStates = Enumerable.Range(1, stopCount).Select(GetExpectedState);
        Assert.Equal(expectedFill, bar.currentValue);
        Assert.Equal(expectedStates, trail.GetTrailItems().Select(item => item.currentState));

        TrailCheckItem.TrailCheckState GetExpectedState(int stop)
        {
            if (stop == reachedStops)
                return TrailCheckItem.TrailCheckState.IN_PROGRESS;
            return stop < reachedStops ? TrailCheckItem.TrailCheckState.COMPLETED : TrailCheckItem.TrailCheckState.LOCKED;
        }
    }

    [Fact]
    public void Full_progress_bar_completes_a_single_mark_at_its_start()
    {
        var trail = Screen.AddMilestoneProgressBar();
        trail.CreateTrailItems(amountTrailItems: 1, startAtTheTip: true);
        trail.SetTrailProgress(1);
        StepWorld(180);
        var stop = trail.GetTrailItems().Single();
        Assert.Equal(1, trail.fillBar.currentValue);
        Assert.Equal(TrailCheckItem.TrailCheckState.COMPLETED, stop.currentState);
        Assert.Equal(trail.fillBar.Rect.WorldBounds.Min.X, stop.Rect.WorldBounds.Centre.X, 0.01f);
    }

    [Fact]
    public void Progress_bar_marks_keep_their_relative_positions_after_resizing()
    {
        var column = Screen.AddColumn();
        column.Rect!.SizeDelta = new(240, 100);
        var trail = column.AddMilestoneProgressBar();
        var barWithIcon = column.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);

        // the first bar has five marks between its start and its end, and the second one is half full
        trail.CreateTrailItems(amountTrailItems: 5, startAtTheTip: true);
        barWithIcon.SetTargetFillValue(0.5f, force: true);
        foreach (var width in new[] { 240, 640 })
        {
            column.Rect.SizeDelta = new(width, 100);
            StepWorld(3);

            var bar = trail.fillBar.Rect.WorldBounds;
            var relativePositions = trail.GetTrailItems().Select(stop => MathF.Round((stop.Rect.WorldBounds.Centre.X - bar.Min.X) / bar.Width, 3));
            Assert.Equal([0, 0.25f, 0.5f, 0.75f, 1], relativePositions);

            // the icon is at the end of the filled half
            var icon = barWithIcon.Get<EdgeBar>()!.edgeRect!;
            Assert.Equal(barWithIcon.Rect.WorldBounds.Centre.X, icon.WorldBounds.Centre.X, 0.01f);
        }
    }

    [Fact]
    public void Progress_bar_colour_matches_its_value_even_without_animation()
    {
        var reports = 0;
        var bar = Screen.AddRedToGreenProgressBar();
        bar.OnUpdateFillBar.Add(_ => reports++);
        bar.SetTargetFillValue(1, force: true);
        StepWorld();
        Assert.Equal(Theme.GainColour.ToHex(), bar.graphicsColor[0].Tint.ToHex());
        Assert.Equal(0, reports);
        Assert.True(bar.FillIsComplete());

        // reports the value only if it wasn't forced
        bar.effectType = FillBar.EffectType.Normal;
        bar.SetTargetFillValue(0.5f);
        StepWorld(5);
        Assert.Equal(Theme.Orange.ToHex(), bar.graphicsColor[0].Tint.ToHex());
        Assert.Equal(1, reports);
        Assert.Equal(0.5f, bar.GetFillBarValue());
    }

    [Fact]
    public void Slots_are_sold_in_order_and_rented_only_for_a_completed_ad()
    {
        GameData.AdsState.hasRewardedAdAvailable = true;
        GameData.Wallet.Gems = 100;
        var bought = 0;
        var rented = 0;
        var slot = WorkshopSlotFactory.PurchasableSlotTemplate.Take(Screen);
        var price = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC, price = 20 };

        // the slot can't be bought as long as the one before it hasn't been bought
        foreach (var canPurchase in new[] { false, true })
        {
            slot.InitializeSlot(price, () => bought++, canPurchase);
            Assert.Equal(!canPurchase, slot.adviceBuyPreviousFirst!.IsActiveSelf);
            StepWorld(70);
            slot.buySlotButton.buttonUI.button.Click();
            Assert.Equal(canPurchase ? 1 : 0, bought);
            Assert.Equal(!canPurchase, slot.slotTransition.hasEntered);
        }

        // an ad that the player closes too early must not rent the slot
        var rentableSlot = Screen.AddRentableSlot("Slot~Rent");
        rentableSlot.InitializeSlot(_ => rented++);
        rentableSlot.ShowSlot(true);
        rentableSlot.OnFullAdWatchedCallback(new OnShowAdEnd("Slot~Rent", AdType.VIDEO, isWatchedUntilEnd: false));
        Assert.Equal(0, rented);
        Assert.True(rentableSlot.IsAvailableToRent());

        // a completed ad rents the slot, which disappears from the offers
        rentableSlot.OnFullAdWatchedCallback(new OnShowAdEnd("Slot~Rent", AdType.VIDEO, isWatchedUntilEnd: true));
        Assert.Equal(1, rented);
        Assert.False(rentableSlot.HasEntered());
    }

    [Theory]
    [InlineData("veil")]
    [InlineData("no")]
    public void Double_tap_that_closes_a_dialog_presses_no_button_behind_it(string tapped)
    {
        var presses = 0;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => presses++));
        BaseTransition window = null!;
        window = Screen.AddChild("owner").FillParent().AddDialogWithUntranslatedTitle("",
            panel => panel.AddButton(ButtonStyle.Secondary, "", Close, name: "no"), close: Close);
        window.Show();
        StepWorld(60);

        // the veil is the dark area around the dialog; a tap on it closes the dialog as well
        var position = tapped == "veil" ? new Vector2(40, 360) : GetCentreOf(tapped);
        Tap(position);
        StepWorld(13);
        Tap(position);
        Assert.False(window.hasEntered);
        Assert.Equal(0, presses);

        // a later tap reaches the button
        StepWorld(60);
        Tap(position);
        Assert.Equal(1, presses);

        void Close() => window.Hide();
    }
}
