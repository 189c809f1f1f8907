namespace Vantor.UI;

/// <summary>Creates the bar at the top of the screen, with the player's profile, the balances and the settings button.</summary>
public static class TopHudBuilder
{
    public const float CoinsWidth = 184, GemsWidth = 148, NetWorthWidth = 214, ProfileHeight = 54;

    /// <summary>The distance from the display of gems to the right edge of the screen. Between them are the energy and the settings button.</summary>
    public const float GemsRightMargin = Theme.SpacingL + EnergyWidth + Theme.SpacingL + SettingsButtonSize + Theme.SpacingM;

    const float LevelDiscSize = 62, ProfileWidth = 236, TimerWidth = 74, EnergyWidth = 142, SettingsButtonSize = 52;

    /// <summary>Adds the bar. From the left to the right, it shows the player's profile, the net worth, coins, gems and energy.</summary>
    /// <param name="openSettings">Called when the settings button is tapped.</param>
    public static SceneObject Build(SceneObject parent, Action? openSettings = null)
    {
        // as wide as the screen, with a margin at each side
        var bar = parent.AddChild("top bar");
        bar.Rect!.AnchorMin = Anchor.TopLeft;
        bar.Rect.AnchorMax = Anchor.TopRight;
        bar.Rect.Pivot = Anchor.Top;
        bar.Rect.SizeDelta = new(-2 * Theme.SpacingM, 64);
        bar.Rect.AnchoredPosition = new(0, -Theme.SpacingS);
        bar.Add<RowLayout>(row =>
        {
            row.Spacing = Theme.SpacingL;
            row.Alignment = Anchor.Left;
            row.StretchesChildrenOnCrossAxis = false;
        });

        bar.AddExperience();
        bar.AddNetworth();
        bar.AddFlexibleSpace();
        bar.AddBalance(CurrencyType.SC, icon: "sc", CoinsWidth);
        bar.AddBalance(CurrencyType.HC, icon: "hc", GemsWidth);
        bar.AddEnergy();
        bar.AddIconButton(ButtonStyle.Dark, "settings", openSettings, SettingsButtonSize, name: "open settings");
        return bar;
    }

    /// <summary>Adds a balance with its icon and a button to get more of the currency.</summary>
    public static UIBaseTopHudEntry AddBalance(this SceneObject parent, CurrencyType currency, string icon, float width) =>
        parent.AddBalance<UIBaseTopHudEntry>(currency, icon, width);

    /// <param name="configure">Sets the fields of a derived class.</param>
    /// <param name="onMoreTapped">Called when the player taps the plus sign. Null to open the store.</param>
    static T AddBalance<T>(this SceneObject parent, CurrencyType currency, string icon, float width, Action<T>? configure = null, Action? onMoreTapped = null)
        where T : UIBaseTopHudEntry, new()
    {
        onMoreTapped ??= () => OpenStore(currency);
        var (pill, text) = parent.AddAmountPill(icon, width, onPlusClick: onMoreTapped, name: currency.ToString());
        var counter = AddCounter(text);
        counter.limitsScaleToWidth = true;

        var picture = pill.Find("picture")!;
        return pill.Add<T>(entry =>
        {
            entry.thisType = currency;
            entry.updatableValue = counter;
            entry.iconPosition = picture;
            entry.rewardFeedback = AddBounce(picture);
            configure?.Invoke(entry);
        });
    }

    /// <summary>Adds an animation that makes an icon bounce when a reward reaches it.</summary>
    static FeedbacksSystem AddBounce(SceneObject icon) => icon.Add<FeedbacksSystem>(system => system.Add(new ScaleTweenFeedback
    {
        targetsScaleTweenSettings = [new(icon, new TweenSettings { movementTime = 0.35f, tweenType = Ease.BackOut }, [new(1.4f), Vector3.One])],
    }));

    /// <summary>Opens the part of the store that sells a currency.</summary>
    static void OpenStore(CurrencyType currency) => Send(
        new TriggerBuyMoreStore(GameData.Pages.currentPage, sourcePopupPage: "", storeSession: currency.ToString(), goDirectlyToStore: true));

    /// <summary>Lets the text count up or down to each new value.</summary>
    static UpdatableValue AddCounter(Text text) => text.Object.Add<UpdatableValue>(value => value.valueText = text);

    /// <summary>Adds a display of the player's energy. A timer below the amount shows when the player gets the next energy point.</summary>
    public static UIEnergyTopHudEntry AddEnergy(this SceneObject parent) =>
        parent.AddBalance<UIEnergyTopHudEntry>(CurrencyType.ENERGY, "energy", EnergyWidth, static entry =>
        {
            AddEnergyTimer(entry);
            entry.energyGainSound = new PlayAudioData { audioClip = AudioList.MAP_EARN_ENERGY, audioType = AudioType.SFX };
        });

    /// <summary>Adds the countdown to the next energy point, below the amount.</summary>
    static void AddEnergyTimer(UIEnergyTopHudEntry entry)
    {
        var pill = entry.Object.AddChild("time").PinAt(Anchor.Bottom, size: new(TimerWidth, 22), offset: new(0, -19));
        pill.AddBackground(Theme.Pill);
        var text = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 13 });
        text.FillParent();

        entry.energyTimerContent = pill;
        entry.energyTimer = entry.Object.Add<TimerUI>(timer =>
        {
            timer.timerText = text;

            // the timer continues while a page hides the energy display
            timer.stopOnDisable = false;
        });
    }

    /// <summary>Adds a display of the number of stored items, with a button for upgrading the storage.</summary>
    public static UIStorageTopHudEntry AddStorage(this SceneObject parent, float width = 168)
    {
        // declared here, because the plus sign uses the display, but is created before it
        UIStorageTopHudEntry storage = null!;
        storage = parent.AddBalance<UIStorageTopHudEntry>(CurrencyType.ITEM, "inventory", width,
            configure: static entry => entry.depositRewardTypes = [CurrencyType.ITEM],
            onMoreTapped: () => storage.OpenStorageUpgrade());
        return storage;
    }

    /// <summary>Adds the player's name, level and experience. A tap opens the page where the player can change the name.</summary>
    public static UIXPTopHudEntry AddExperience(this SceneObject parent)
    {
        var profile = parent.AddPanel("profile", ProfileWidth, ProfileHeight);
        var button = profile.Add<Button>().ScaleWhenTouched().AddClickSound();
        button.Clicked.Add(static () => Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName)));

        // the name and the experience bar stand to the right of the level disc
        const float left = LevelDiscSize + Theme.SpacingXS, rightMargin = 26;
        const float width = ProfileWidth - left - rightMargin;
        AddPlayerName(profile, left, width);
        var bar = profile.AddLevelBar(Theme.ExperienceColour, Theme.ExperienceBottom, size: new(width, 16), offset: new(left, 8));
        var experience = AddTextOnBar(bar);

        var (levelDisc, level) = AddLevelDisc(profile);
        return profile.Add<UIXPTopHudEntry>(entry =>
        {
            entry.thisType = CurrencyType.EXPERIENCE;
            entry.updatableValue = AddCounter(experience);
            entry.updatableLevel = AddCounter(level);
            entry.barLevel = bar;
            entry.iconPosition = levelDisc;

            // show a new level immediately, because a counting number would show the old level until the animation ends
            entry.updatableLevel.skipsCounting = true;
        });
    }

    static Text AddTextOnBar(LevelBar bar)
    {
        var text = bar.Object.AddEmptyText(Theme.CreateTextOnColour(11, Theme.CurtainNight.FillColour) with { OutlineWidth = 1.5f, OutlineDrop = 0 });
        text.FillParent();
        return text;
    }

    static void AddPlayerName(SceneObject profile, float left, float width)
    {
        var name = profile.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left, ReadsTags = false });
        name.Object.Add<PlayerNameText>(player => player.text = name);
        name.PinAt(Anchor.TopLeft, size: new(width, 20), offset: new(left, -6));
    }

    /// <summary>Adds a disc with an empty text for the player's level to the left end of the profile.</summary>
    static (SceneObject Disc, Text Level) AddLevelDisc(SceneObject profile)
    {
        var disc = profile.AddChild("level").PinAt(Anchor.Left, size: new(LevelDiscSize), offset: new(-4, 0));
        disc.Add<BoxGraphic>(shape => shape.Style = Theme.LevelDisc);
        var level = disc.AddEmptyText(Theme.CreateTextOnColour(26, Theme.OrangeEdge) with { Wraps = false });
        level.FillParent(6);
        return (disc, level);
    }

    /// <summary>Adds a display of the player's net worth.</summary>
    public static UNetworthTopHudEntry AddNetworth(this SceneObject parent)
    {
        var panel = parent.AddPanel("net worth", NetWorthWidth, ProfileHeight);
        var icon = panel.AddIcon("net_worth");
        icon.PinAt(Anchor.Left, size: new(46), offset: new(4, 0));

        const float left = 54, width = NetWorthWidth - left - Theme.SpacingM;
        var label = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, Align = TextAlign.Left });
        label.PinAt(Anchor.TopLeft, size: new(width, 18), offset: new(left, -5));
        var amount = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, Align = TextAlign.Left });
        amount.PinAt(Anchor.Left, size: new(width, 20), offset: new(left, -4));
        var bar = panel.AddLevelBar(Theme.Orange, Theme.OrangeBottom, size: new(width, 6), offset: new(left, 6));

        // other features add elements of their own, such as a button
        foreach (var element in ImplementationFinder.CreateAll<INetworthElement>())
            element.AddToPanel(panel);

        return panel.Add<UNetworthTopHudEntry>(entry =>
        {
            entry.thisType = CurrencyType.NET_WORTH;
            entry.updatableValue = AddCounter(amount);
            entry.labelText = label;
            entry.barLevel = bar;
            entry.iconPosition = icon.Object;
        });
    }

    static SceneObject AddPanel(this SceneObject parent, string name, float width, float height)
    {
        var panel = parent.AddChild(name).SetSize(width, height);
        panel.Rect!.SizeDelta = new(width, height);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.Pill);
        return panel;
    }

    /// <summary>Adds a progress bar with a shining end.</summary>
    static LevelBar AddLevelBar(this SceneObject parent, Colour topColour, Colour bottomColour, Vector2 size, Vector2 offset)
    {
        var fill = parent.AddProgressBar(fraction: 0, topColour, bottomColour, height: size.Y, isOnDarkBackground: true, width: size.X);
        var shine = fill.Object.AddChild("shine").PinAt(Anchor.Right, size: new(size.Y * 0.5f, size.Y * 0.7f), offset: new(-2, 0));
        shine.AddBackground(Theme.Shine);

        var track = fill.Object.Parent!.PinAt(Anchor.BottomLeft, size: size, offset: offset);
        return track.Add<LevelBar>(bar => bar.filledPart = fill);
    }
}
