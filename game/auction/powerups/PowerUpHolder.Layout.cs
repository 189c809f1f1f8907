namespace Vantor.UI;

partial class PowerUpHolder
{
    const float Size = 100, Width = 120, Height = 152, OfferWidth = 196, OfferHeight = 98;

    static readonly BoxStyle
        discStyle = Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = Size / 2, EdgeHeight = 6 },
        amountStyle = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 },
        labelStyle = Theme.Tooltip with { CornerRadius = 12 };

    /// <summary>
    /// Builds the power-ups that this kind of auction offers. They are in the lower right corner of the screen, except for the coin offer, which is above the
    /// display of the player's coins.
    /// </summary>
    public static PowerUpHolder Build(SceneObject screen, GameplayType mode, UIBidderThumb[] rivals)
    {
        AuctionFreezeEffect.Build(screen);
        var parent = screen.AddChild("power ups").FillParent();

        // in a tall window, the player's balance and bid are in the corner, so the power-ups are above them
        parent.Add<TallWindowShift>(static shift => shift.Way = new(0, 200));
        AddPowerUps(screen, parent, mode, rivals);

        // hidden objects stay active, because the power-ups must still receive events
        var groupTransition = parent.Add<CanvasGroupTransition>(static created => created.disableGOWhenDone = false);
        groupTransition.SetState(false);
        return parent.Add<PowerUpHolder>(holder => holder.transition = groupTransition);
    }

    static void AddPowerUps(SceneObject screen, SceneObject parent, GameplayType mode, UIBidderThumb[] rivals)
    {
        var bundleOffer = parent.World.Scenes.Find<PowerUpBundleOffer>(withInactive: true);

        // starts with the last power-up, because the round buttons are placed from right to left
        var roundButtonCount = 0;
        foreach (var id in mode.AvailablePowerUpIds.Reverse())
            switch (id)
            {
                case "kick": AddPowerUp<KickPowerUp>(PlaceRoundButton(id, "power_up_kick"), BuildSelectionPage); break;
                case "expellerBoot": AddPowerUp<ExpellerBootPowerUp>(PlaceRoundButton(id, "power_up_kick"), BuildSelectionPage); break;
                case "kickBig5": AddPowerUp<KickBig5PowerUp>(PlaceRoundButton(id, "power_up_kick"), BuildSelectionPage); break;
                case "calculator": AddPowerUp<CalculatorPowerUp>(PlaceRoundButton(id, "power_up_calculator")); break;
                case "wallet": AddPowerUp<WalletPowerUp>(PlaceRoundButton(id, "power_up_wallet"), wallet => wallet.bidderThumbs = rivals); break;
                case "scOffer": AddPowerUp<SCOfferPowerUp>(PlaceCoinOffer(id), SetRewardText); break;
                case "scOfferBig5": AddPowerUp<SCOfferBig5PowerUp>(PlaceCoinOffer(id), SetRewardText); break;
            }

        SceneObject PlaceRoundButton(string id, string icon)
        {
            var distanceFromCorner = Theme.SpacingS + roundButtonCount * (Width + Theme.SpacingXS);
            roundButtonCount++;
            var place = parent.AddChild(id).PinAt(Anchor.BottomRight, size: new(Width, Height), offset: new(-distanceFromCorner, Theme.SpacingS));
            return BuildRoundButton(place, icon);
        }

        SceneObject PlaceCoinOffer(string id) =>
            BuildCoinOffer(parent.AddChild(id).PinAt(Anchor.Bottom, size: new(OfferWidth, OfferHeight), offset: new(279, 120)));

        void BuildSelectionPage(KickPowerUp kick) => kick.BuildSelectionPage(screen, rivals);

        // the coin offer shows the number of coins in the place where other power-ups have their description
        static void SetRewardText(SCOfferPowerUp coinOffer) => coinOffer.rewardText = coinOffer.references.descriptionText!;

        void AddPowerUp<T>(SceneObject page, Action<T>? initialize = null) where T : AuctionPowerUpBase, new() => page.Parent!.Add<T>(powerUp =>
        {
            ConnectToPage(powerUp, page);
            powerUp.bundleOffer = bundleOffer;
            initialize?.Invoke(powerUp);
        });
    }

    /// <summary>Gives a power-up the page on which it is shown, with all the parts that it controls.</summary>
    static void ConnectToPage(AuctionPowerUpBase powerUp, SceneObject page)
    {
        var references = page.Get<PowerUpReferences>()!;
        var pageTransition = page.AddScaleTransition();
        references.powerUpPage = page.Add<UIPage>(uiPage => uiPage.transitions = [pageTransition]);
        powerUp.references = references;

        // the parent has the power-up's id as its name
        powerUp.powerUpId = page.Parent!.Name;
        powerUp.adLocation = AdLocationIds.GetPowerUpId(powerUp.powerUpId);
        powerUp.timerFillImage = references.timerRing;
    }

    /// <summary>
    /// Builds the round button of a power-up. A tap uses a power-up from the player's stock. Power-ups that can't be bought in advance get an additional button
    /// that shows the price.
    /// </summary>
    /// <param name="powerUpObject">Has the power-up's id as its name.</param>
    static SceneObject BuildRoundButton(SceneObject powerUpObject, string icon)
    {
        var powerUpId = powerUpObject.Name;
        var page = powerUpObject.AddChild("page").FillParent();
        var (roundButton, picture) = AddDisc(page, powerUpId, icon);
        var description = AddDescription(page);
        var buttons = page.AddChild("buttons").FillParent();

        // the badge shows the player's stock. Without a stock, the price is shown instead
        var hasStock = PowerUpBuyButtonFactory.CanPlayerOwnPowerUp(powerUpId);
        var (amountBadge, amountText) = AddAmountBadge(buttons);
        amountBadge.SetActive(hasStock);

        var newTag = AddNewTag(buttons);
        page.Add<PowerUpReferences>(references =>
        {
            references.tagNew = newTag;
            references.timerRing = BuildRing(roundButton.Object, Anchor.Centre, size: Size + 10);
            references.descriptionText = description;
            if (hasStock)
                LetButtonUseStock(references, roundButton, amountBadge, amountText);
            else
                AddPriceButton(references, powerUpId, buttons);
            references.unlockByLevel = BuildLock(page, buttons, greyWhileLocked: picture);
        });
        return page;
    }

    /// <summary>Adds the round button with the power-up's icon. The power-up itself decides later what the button does.</summary>
    static (ButtonUI Button, Graphic Icon) AddDisc(SceneObject page, string name, string icon)
    {
        const float iconSize = 64;

        var disc = page.AddBoxButton(discStyle, onClick: null, name).AddClickSound();
        disc.PinAt(Anchor.Top, size: new(Size));

        var face = disc.Object.Find("face")!;
        var iconGraphic = face.AddIcon(icon, iconSize);
        iconGraphic.PinAt(Anchor.Centre, size: new(iconSize), offset: new(0, 2));

        var button = disc.Object.Get<ButtonUI>()!;
        button.AddAccidentalTapGuard();
        return (button, iconGraphic);
    }

    static Text AddDescription(SceneObject page)
    {
        var label = page.AddChild("label").PinAt(Anchor.Bottom, size: new(Width, 42));
        label.AddBackground(labelStyle);
        var text = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 10, Wraps = true });
        text.FillParent(5);
        return text;
    }

    /// <summary>Adds the badge that shows how many power-ups the player owns.</summary>
    static (SceneObject Badge, Text Amount) AddAmountBadge(SceneObject buttons)
    {
        var badge = buttons.AddChild("count").PinAt(Anchor.TopRight, size: new(38), offset: new(2, 4));
        badge.AddBackground(amountStyle);
        var amount = badge.AddEmptyText(Theme.TextOnGlass with { FontSize = 19 });
        amount.FillParent(4);
        return (badge, amount);
    }

    static SceneObject AddNewTag(SceneObject buttons)
    {
        var tag = buttons.AddChild("new").PinAt(Anchor.TopRight, size: new(58, 30), offset: new(10, 1));
        tag.AddBackground(Theme.Badge with { FillColour = Theme.GreenBottom, CornerRadius = 15, BorderWidth = 3 });
        tag.AddText(new LocalizedText(TextTables.Common, "new"), Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 }).FillParent(4);
        return tag;
    }

    /// <summary>Lets the round button use one power-up from the player's stock. The badge shows how many are left, or a plus if there are none.</summary>
    static void LetButtonUseStock(PowerUpReferences references, ButtonUI roundButton, SceneObject amountBadge, Text amountText)
    {
        references.useFromStockButton = roundButton;
        references.amountText = amountText;
        references.plusIcon = amountBadge.AddIcon("plus", 20).Object.PinAt(Anchor.Centre, size: new(20));
    }

    /// <summary>Adds a button with the price, for a power-up of which the player can't own a stock.</summary>
    static void AddPriceButton(PowerUpReferences references, string powerUpId, SceneObject buttons)
    {
        var priceButton = PowerUpBuyButtonFactory.AddBuyButton(buttons, powerUpId, references);
        PlacePriceButton(priceButton, size: new(Width, 38), distanceFromEdge: 44, powerUpSize: new(Width, Height));
    }

    /// <summary>Builds the power-up that sells coins for gems.</summary>
    /// <param name="powerUpObject">Has the power-up's id as its name.</param>
    static SceneObject BuildCoinOffer(SceneObject powerUpObject)
    {
        var powerUpId = powerUpObject.Name;
        var page = powerUpObject.AddChild("page").FillParent();
        page.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 22 });
        var text = page.AddEmptyText(Theme.TextOnGlass with { FontSize = 26, Align = TextAlign.Left });
        text.PinAt(Anchor.TopLeft, size: new(OfferWidth - 62, 38), offset: new(16, -6));

        page.Add<PowerUpReferences>(references =>
        {
            references.timerRing = BuildRing(page, Anchor.TopRight, size: 32, offset: new(-12, -8));
            references.descriptionText = text;
            AddPriceAndLock(references, page, powerUpId, cardSize: new(OfferWidth, OfferHeight), buttonHeight: 42, greyWhileLocked: text);
        });
        return page;
    }

    /// <summary>Builds the button with the price at the lower edge of a card, and the lock that is shown instead if the player's level is too low.</summary>
    /// <param name="references">Receives the button and the lock, which the power-up then controls.</param>
    /// <param name="greyWhileLocked">The picture or text that is grey until the player has reached the level for the power-up.</param>
    internal static void AddPriceAndLock(PowerUpReferences references, SceneObject card, string powerUpId, Vector2 cardSize, float buttonHeight,
        Graphic greyWhileLocked)
    {
        const float distanceFromEdge = 8;
        var buttonSize = new Vector2(cardSize.X - 20, buttonHeight);
        var buttons = card.AddChild("buttons").FillParent();
        var priceButton = PowerUpBuyButtonFactory.AddBuyButton(buttons, powerUpId, references);
        PlacePriceButton(priceButton, buttonSize, distanceFromEdge, powerUpSize: cardSize);

        var locked = card.AddRow(spacing: Theme.SpacingXS, name: "locked").AlignChildren(Anchor.Centre)
            .PinAt(Anchor.Bottom, buttonSize, offset: new(0, distanceFromEdge));
        locked.AddIcon("lock_white", 26);
        var levelText = locked.AddEmptyText(Theme.TextOnPicture with { FontSize = 17, Wraps = false });
        references.unlockByLevel = AddLock(card, locked, buttons, greyWhileLocked, levelText);
    }

    /// <summary>Places the button with the price above the lower edge of its power-up. A tap anywhere on the power-up presses this button.</summary>
    static void PlacePriceButton(SceneObject button, Vector2 size, float distanceFromEdge, Vector2 powerUpSize)
    {
        button.PinAt(Anchor.Bottom, size, offset: new(0, distanceFromEdge));

        // the invisible touch area belongs to the button, but begins at the lower edge of the power-up
        var touchArea = button.AddChild("touch").PinAt(Anchor.Bottom, size: powerUpSize, offset: new(0, -distanceFromEdge));
        touchArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
    }

    /// <summary>Builds the ring that shows how long the power-up stays.</summary>
    static Image BuildRing(SceneObject parent, Vector2 anchor, float size, Vector2 offset = default)
    {
        var ring = parent.AddIcon("ring", size);
        ring.PinAt(anchor, size: new(size), offset: offset);
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        ring.Tint = Theme.Orange;
        ring.CatchesTouches = false;
        return ring;
    }

    /// <summary>Builds the lock with the required level, which covers the round button until the player has reached this level.</summary>
    /// <param name="buttons">The buttons that are hidden until then.</param>
    /// <param name="greyWhileLocked">The picture that is grey until then.</param>
    static PowerUpUnlockByLevel BuildLock(SceneObject page, SceneObject buttons, Graphic greyWhileLocked)
    {
        var lockObject = page.AddChild("locked").PinAt(Anchor.Top, size: new(Size));
        lockObject.AddIcon("lock_white", 36).PinAt(Anchor.Centre, size: new(36), offset: new(0, 10));
        var levelText = lockObject.AddEmptyText(Theme.TextOnPicture with { FontSize = 15 });
        levelText.PinAt(Anchor.Bottom, size: new(Size, 22), offset: new(0, 6));
        return AddLock(page, lockObject, buttons, greyWhileLocked, levelText);
    }

    /// <summary>Adds the component that shows either the lock or the buttons, depending on the player's level.</summary>
    static PowerUpUnlockByLevel AddLock(SceneObject page, SceneObject lockObject, SceneObject buttons, Graphic greyWhileLocked, Text levelText) =>
        page.Add<PowerUpUnlockByLevel>(unlockByLevel =>
        {
            unlockByLevel.grayableImages = [greyWhileLocked];
            unlockByLevel.lockIcon = lockObject;
            unlockByLevel.buttonsGroup = buttons;
            unlockByLevel.feedbackLockedText = levelText;
        });
}
