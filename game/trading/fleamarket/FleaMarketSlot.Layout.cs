namespace Vantor.FleaMarket;

partial class FleaMarketSlot
{
    public const float PanelHeight = 176;

    const float InputWidth = 134, ButtonsWidth = 186;

    static readonly CurrencyType[] offerableCurrencies =
        [CurrencyType.SC, CurrencyType.TOOL, CurrencyType.BRICK, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.SLAB, CurrencyType.CEMENT];

    static readonly BoxStyle normalStyle = Theme.SunkenArea, requestedStyle = Theme.SunkenArea with { BorderWidth = 4, BorderColour = Theme.GoldFrame };

    /// <summary>Builds the view of one stall, in which the player offers money, materials or an item to the stall's owner.</summary>
    /// <param name="speechParent">Parent of the speech bubble of the stall's owner. The bubble stays visible while the rest of the page is hidden.</param>
    public static FleaMarketSlot Build(SceneObject page, SceneObject speechParent, NewInventory inventory)
    {
        var root = page.AddChild("haggling").FillParent();
        return root.Add<FleaMarketSlot>(slot =>
        {
            slot.BuildSpeechBubble(speechParent);
            slot.BuildOfferLabel(root);
            var panel = root.AddChild("panel");
            panel.Rect!.AnchorMin = Vector2.Zero;
            panel.Rect.AnchorMax = new(1, 0);
            panel.Rect.Pivot = new(0.5f, 0);
            panel.Rect.SizeDelta = new(-2 * Theme.SpacingS, PanelHeight);
            panel.Rect.AnchoredPosition = new(0, Theme.SpacingXS);
            panel.AddBackground(Theme.Panel);
            var row = panel.AddRow(spacing: Theme.SpacingXS, name: "inputs").FillParent(Theme.SpacingS);
            row.Rect!.OffsetMin = new(Theme.SpacingS, Theme.SpacingS + 6);
            var offerInputs = new OrderedDictionary<CurrencyType, OfferInputBase>();
            foreach (var currency in offerableCurrencies)
                offerInputs[currency] = slot.BuildAmountInput(row, currency);
            offerInputs[CurrencyType.ITEM] = slot.BuildItemInput(root, inventory);
            row.AddFlexibleSpace();
            slot.BuildButtons(row.AddColumn(spacing: Theme.SpacingXS, name: "buttons").SetSize(ButtonsWidth));
            slot.fleaMarketOffersInputController = panel.Add<FleaMarketOffersInputController>(controller => controller.inputOffersDictionary = offerInputs);
            slot.fleaMarketOffersInputController.OnInputValueChangeEvent += () => slot.Refresh(false);
        });
    }

    void BuildSpeechBubble(SceneObject speechParent)
    {
        var says = speechParent.AddChild("says").SetSize(290, 92);
        says.Rect!.SizeDelta = new(290, 92);
        says.AddBackground(Theme.Panel with { CornerRadius = 22, EdgeHeight = 4, ShadowWidth = 10, ShadowOffset = 4 });
        balloonText = says.AddEmptyText(Theme.Body with { FontSize = 17, MinFontSize = 11, Align = TextAlign.Centre, LineHeightFactor = 1.15f });
        balloonText.FillParent(Theme.SpacingS);
        balloonFollower = says.Add<WorldPositionFollower>(static pin => pin.screenOffset = new(168, 22));
        balloon = says.AddScaleTransition();
        balloon.SetState(false);
    }

    void BuildOfferLabel(SceneObject parent)
    {
        var plate = parent.AddChild("wares").SetSize(140, 58);
        plate.Rect!.SizeDelta = new(140, 58);
        plate.Add<CachedUiLayer>();
        plate.AddBackground(Theme.Tooltip);
        offerView = OfferItemView.Build(plate);
        offerDetailsButton = plate.AddDetailsButton(ShowOfferDetails, new(13, 17));
        offerFollower = plate.Add<WorldPositionFollower>(static pin => pin.screenOffset = new(-132, -22));
    }

    /// <summary>Builds the input for one currency: the amount that the player has, the amount that is offered, and the buttons that change it.</summary>
    CurrencyOfferInput BuildAmountInput(SceneObject row, CurrencyType currency)
    {
        var cell = row.AddChild($"{currency}".ToLowerInvariant()).SetSize(InputWidth);
        inputBackgrounds[currency] = cell.AddBackground(normalStyle);
        cell.AddIcon($"{currency}".ToLowerInvariant(), 34).PinAt(Anchor.TopLeft, size: new(34), offset: new(8, -6));
        var maxAmount = cell.AddEmptyText(Theme.Label with { FontSize = 14, Align = TextAlign.Right, Wraps = false });
        maxAmount.PinAt(Anchor.TopRight, size: new(InputWidth - 52, 34), offset: new(-8, -6));
        var field = cell.AddTextField("0", width: InputWidth - 12, name: "amount");
        field.PinAt(Anchor.Centre, size: new(InputWidth - 12, 42), offset: new(0, 6));
        var less = Step("minus", 0);
        var more = Step("plus", 1);
        return cell.Add<CurrencyOfferInput>(input =>
        {
            input.inputField = field;
            input.maxValueText = maxAmount;
            input.maxValueFormatString = new(TextTables.FleaMarket, "most");
            input.lessButton = less;
            input.moreButton = more;
        });

        Button Step(string icon, float anchorX)
        {
            var button = cell.AddIconButton(ButtonStyle.Navigation, icon, size: Theme.MinTouchSize, name: icon);
            button.PinAt(new(anchorX, 0), size: new((InputWidth - 18) / 2, Theme.MinTouchSize), offset: new(anchorX == 0 ? 6 : -6, 5));
            return button;
        }
    }

    ItemOfferInput BuildItemInput(SceneObject parent, NewInventory inventory)
    {
        var slot = parent.AddItemSlot(inventory.draggingParent, inventory.uiItemList.optionalItemScrollView, "find");
        slot.PinAt(Anchor.BottomRight, size: ItemCardFactory.SmallCardSize, offset: new(-Theme.SpacingL, PanelHeight + 2 * Theme.SpacingL));
        inputBackgrounds[CurrencyType.ITEM] = slot.Object.AddChild("wish").FillParent(-5).AddBackground(Theme.SelectionFrame);
        var remove = slot.Object.AddCloseButton();
        remove.PinAt(Anchor.TopRight, size: new(34, 36), offset: new(8, 8));

        // adds two invisible buttons, because every offer input must have a "less" and a "more" button
        var less = parent.AddChild("less").Add<Button>();
        var more = parent.AddChild("more").Add<Button>();
        return slot.Object.Add<ItemOfferInput>(input =>
        {
            input.slotDropItem = slot;
            input.removeItemButton = remove;
            input.lessButton = less;
            input.moreButton = more;
            input.SetInventory(inventory);
            itemOfferInput = input;
        });
    }

    void BuildButtons(SceneObject column)
    {
        attemptsText = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre, Wraps = false });
        attemptsText.Object.SetSize(height: 20);
        bargainButton = column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.FleaMarket, "offer_this"),
            () => OnBargain().Forget(), height: 56, name: "offer").PressOnEnterKey();
        discardButton = column.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.FleaMarket, "discard"),
            static () => Send(new TriggerOpenPopup(DiscardOfferPopupName)), height: Theme.MinTouchSize, name: "send away");

        // puts the buttons that buy another attempt below the discard button, so that a double tap on the offer button doesn't hit them
        extraBargainCostButton = column.AddCostButton("", name: "buy attempt");
        extraBargainAdButton = column.AddAdButton("", AD_LOCATION_EXTRA_BARGAIN);
    }
}
