namespace Vantor.FleaMarket;

partial class FleaMarketSlot
{
    const float InputWidth = 134, InputHeight = 146, ButtonsWidth = 186;

    static readonly CurrencyType[] offerableCurrencies =
        [CurrencyType.SC, CurrencyType.TOOL, CurrencyType.BRICK, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.SLAB, CurrencyType.CEMENT];

    static readonly BoxStyle normalStyle = Theme.SunkenArea, requestedStyle = Theme.SunkenArea with { BorderWidth = 4, BorderColour = Theme.GoldFrame };

    /// <summary>Builds the controls with which the player bargains with a seller. All stalls share them.</summary>
    /// <param name="speechParent">Parent of the speech balloon of the seller. The balloon stays visible while the rest of the page is hidden.</param>
    public static FleaMarketSlot Build(SceneObject page, SceneObject speechParent, NewInventory inventory)
    {
        var root = page.AddChild("haggling").FillParent();
        return root.Add<FleaMarketSlot>(slot =>
        {
            slot.BuildSpeechBalloon(speechParent);
            slot.BuildOfferLabel(root);
            slot.BuildInputPanel(root, inventory);
            foreach (var element in (GroupTransition[])[slot.speechBalloon, slot.offerLabel, slot.itemInputTransition])
                TallWindowEnlargement.AddToPanel(element.Object.Get<ScaleTransition>()!, screen: root.Rect!);
            slot.ArrangeForWindow();
        });
    }

    /// <summary>Builds the panel at the bottom of the screen, with the inputs for the player's offer and the buttons. <see cref="ArrangeForWindow"/> places its
    /// parts.</summary>
    void BuildInputPanel(SceneObject root, NewInventory inventory)
    {
        panel = root.AddChild("panel");
        panel.AddBackground(Theme.Panel);

        var offerInputs = BuildOfferInputs(root, panel, inventory);
        buttons = panel.AddColumn(spacing: Theme.SpacingXS, name: "buttons");
        BuildButtons(buttons);

        fleaMarketOffersInputController = panel.Add<FleaMarketOffersInputController>(controller => controller.inputOffersDictionary = offerInputs);
        fleaMarketOffersInputController.OnInputValueChangeEvent += ShowReactionToPlayerOffer;
    }

    /// <summary>Builds an input for each currency and material in the panel, and one for an item above the panel.</summary>
    OrderedDictionary<CurrencyType, OfferInputBase> BuildOfferInputs(SceneObject root, SceneObject panel, NewInventory inventory)
    {
        var offerInputs = new OrderedDictionary<CurrencyType, OfferInputBase>();
        foreach (var currency in offerableCurrencies)
            offerInputs[currency] = BuildAmountInput(panel, currency);
        itemOfferInput = BuildItemInput(root, inventory);
        offerInputs[CurrencyType.ITEM] = itemOfferInput;
        return offerInputs;
    }

    /// <summary>Builds the speech balloon of the seller.</summary>
    void BuildSpeechBalloon(SceneObject speechParent)
    {
        var balloon = speechParent.AddChild("says").SetFixedSize(290, 92);
        balloon.AddBackground(Theme.Panel with { CornerRadius = 22, EdgeHeight = 4, ShadowWidth = 10, ShadowOffset = 4 });
        speechText = balloon.AddEmptyText(Theme.Body with { FontSize = 17, MinFontSize = 11, Align = TextAlign.Centre, LineHeightFactor = 1.15f });
        speechText.FillParent(Theme.SpacingS);

        // keeps the balloon beside the seller's head while the camera moves
        speechBalloonFollower = balloon.Add<WorldPositionFollower>();
        speechBalloon = balloon.AddScaleTransition();
    }

    /// <summary>Builds the label beside the scales that shows what the seller offers.</summary>
    void BuildOfferLabel(SceneObject parent)
    {
        var label = parent.AddChild("wares").SetFixedSize(140, 58);
        label.Add<CachedUiLayer>();
        label.AddBackground(Theme.Tooltip);
        offerView = OfferItemView.Build(label);
        offerDetailsButton = label.AddDetailsButton(ShowOfferDetails, centre: new(13, 17));

        // keeps the label beside the scales while the camera moves
        offerLabelFollower = label.Add<WorldPositionFollower>();
        offerLabel = label.AddScaleTransition();
    }

    /// <summary>Builds the input for one currency: the amount that the player has, the amount that is offered, and the buttons that change it.</summary>
    CurrencyOfferInput BuildAmountInput(SceneObject panel, CurrencyType currency)
    {
        var currencyName = $"{currency}".ToLowerInvariant();
        var cell = panel.AddChild(currencyName).SetFixedSize(InputWidth, InputHeight);
        inputBackgrounds[currency] = cell.AddBackground(normalStyle);

        cell.AddIcon(currencyName, 34).PinAt(Anchor.TopLeft, size: new(34), offset: new(8, -6));
        var maxAmount = cell.AddEmptyText(Theme.Label with { FontSize = 14, Align = TextAlign.Right, Wraps = false });
        maxAmount.PinAt(Anchor.TopRight, size: new(InputWidth - 52, 34), offset: new(-8, -6));

        const float fieldWidth = InputWidth - 12;
        var field = cell.AddTextField("0", width: fieldWidth, name: "amount");
        field.PinAt(Anchor.Centre, size: new(fieldWidth, 42), offset: new(0, 6));
        var less = AddAmountButton(cell, "minus", Anchor.BottomLeft, offsetX: 6);
        var more = AddAmountButton(cell, "plus", Anchor.BottomRight, offsetX: -6);

        return cell.Add<CurrencyOfferInput>(input =>
        {
            input.inputField = field;
            input.maxValueText = maxAmount;
            input.maxValueFormatString = new(TextTables.FleaMarket, "most");
            input.lessButton = less;
            input.moreButton = more;
        });
    }

    /// <summary>Adds a button that changes an amount. It fills half the width of the amount's cell.</summary>
    static Button AddAmountButton(SceneObject cell, string icon, Vector2 corner, float offsetX)
    {
        var button = cell.AddIconButton(ButtonStyle.Navigation, icon, size: Theme.MinTouchSize, name: icon);
        button.PinAt(corner, size: new((InputWidth - 18) / 2, Theme.MinTouchSize), offset: new(offsetX, 5));
        return button;
    }

    /// <summary>Builds the slot for an item that the player offers. It is above the right end of the panel.</summary>
    ItemOfferInput BuildItemInput(SceneObject parent, NewInventory inventory)
    {
        var slot = parent.AddItemSlot(inventory.draggingParent, returnList: inventory.uiItemList.optionalItemScrollView, "find");

        // a frame around the slot, shown if the seller asks for an item
        inputBackgrounds[CurrencyType.ITEM] = slot.Object.AddChild("wish").FillParent(-5).AddBackground(Theme.SelectionFrame);
        var removeButton = slot.Object.AddCloseButton();
        removeButton.PinAt(Anchor.TopRight, size: new(34, 36), offset: new(8, 8));

        itemInputTransition = slot.Object.AddScaleTransition();
        return slot.Object.Add<ItemOfferInput>(input =>
        {
            input.slotDropItem = slot;
            input.removeItemButton = removeButton;
            input.SetInventory(inventory);

            // all inputs must have these buttons, but the player can only offer a single item
            input.lessButton = AddInvisibleButton(parent, "less");
            input.moreButton = AddInvisibleButton(parent, "more");
        });
    }

    static Button AddInvisibleButton(SceneObject parent, string name) => parent.AddChild(name).Add<Button>();

    /// <summary>Builds the text with the number of attempts that are left, and the buttons to offer, to discard, and to buy another attempt.</summary>
    void BuildButtons(SceneObject column)
    {
        attemptsText = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre, Wraps = false });
        attemptsText.Object.SetSize(height: 20);

        bargainButton = column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.FleaMarket, "offer_this"),
            () => OnBargain().Forget(), height: 56, name: "offer").PressOnEnterKey();
        discardButton = column.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.FleaMarket, "discard"),
            OpenDiscardPopup, height: Theme.MinTouchSize, name: "send away");

        // these two buttons buy another attempt. They are below the discard button, so that a double tap on the offer button doesn't hit them
        extraBargainCostButton = column.AddCostButton("", name: "buy attempt");
        extraBargainAdButton = column.AddAdButton("", AD_LOCATION_EXTRA_BARGAIN);
    }

    static void OpenDiscardPopup() => Send(new TriggerOpenPopup(DiscardOfferPopupName));
}
