namespace Vantor.FleaMarket;

partial class FleaMarketSlot
{
    public const float Height = 176;

    const float InputWidth = 134, Buttons = 186;

    static readonly CurrencyType[] inputs =
        [CurrencyType.SC, CurrencyType.TOOL, CurrencyType.BRICK, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.SLAB, CurrencyType.CEMENT];

    static readonly BoxStyle normalStyle = Theme.Well, requestedStyle = Theme.Well with { Border = 4, BorderColour = Theme.GoldRim };

    /// <summary>Builds the panel in which the player sets an offer, the slot for an offered item above it, and the labels at the stall.</summary>
    /// <param name="speechParent">Parent of the owner's speech bubble, which stays visible while the rest of the page is hidden.</param>
    public static FleaMarketSlot Build(SceneObject page, SceneObject speechParent, NewInventory inventory)
    {
        var root = page.Child("haggling").FillParent();
        return root.Add<FleaMarketSlot>(slot =>
        {
            slot.BuildSpeechBubble(speechParent);
            slot.BuildOfferLabel(root);
            var panel = root.Child("panel");
            (panel.Rect!.AnchorMin, panel.Rect.AnchorMax, panel.Rect.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
            (panel.Rect.SizeDelta, panel.Rect.AnchoredPosition) = (new(-2 * Theme.SpacingS, Height), new(0, Theme.SpacingXS));
            panel.AddBackground(Theme.Panel);
            var row = panel.Row(null, Theme.SpacingXS, name: "inputs").FillParent(Theme.SpacingS);
            row.Rect!.OffsetMin = new(Theme.SpacingS, Theme.SpacingS + 6);
            var offerInputs = new OrderedDictionary<CurrencyType, OfferInputBase>();
            foreach (var currency in inputs)
                offerInputs[currency] = slot.BuildAmountInput(row, currency);
            offerInputs[CurrencyType.ITEM] = slot.BuildItemInput(root, inventory);
            row.FlexibleSpace();
            slot.BuildButtons(row.Column(null, Theme.SpacingXS, name: "buttons").SetSize(Buttons));
            slot.fleaMarketOffersInputController = panel.Add<FleaMarketOffersInputController>(controller => controller.inputOffersDictionary = offerInputs);
            slot.fleaMarketOffersInputController.OnInputValueChangeEvent += () => slot.Refresh(false);
        });
    }

    void BuildSpeechBubble(SceneObject speechParent)
    {
        var says = speechParent.Child("says").SetSize(290, 92);
        says.Rect!.SizeDelta = new(290, 92);
        says.AddBackground(Theme.Panel with { Radius = 22, Edge = 4, Shadow = 10, ShadowDrop = 4 });
        balloonText = says.Text("", Theme.Body with { Size = 17, MinSize = 11, Align = TextAlign.Centre, LineHeight = 1.15f });
        balloonText.Object.FillParent(Theme.SpacingS);
        balloonPlace = says.Add<WorldPositionFollower>(static pin => pin.offset = new(168, 22));
        balloon = says.AddScaleTransition();
        balloon.SetState(false);
    }

    void BuildOfferLabel(SceneObject parent)
    {
        var plate = parent.Child("wares").SetSize(140, 58);
        plate.Rect!.SizeDelta = new(140, 58);
        plate.Add<TextureLayer>();
        plate.AddBackground(Theme.Tip);
        offerView = OfferItemView.Build(plate);
        offerDetails = plate.AddDetailsButton(ShowOfferDetails, new(13, 17));
        offerPlace = plate.Add<WorldPositionFollower>(static pin => pin.offset = new(-132, -22));
    }

    /// <summary>Builds the input for one currency: the amount that the player has, the amount that is offered, and the buttons that change it.</summary>
    CurrencyOfferInput BuildAmountInput(SceneObject row, CurrencyType currency)
    {
        var cell = row.Child($"{currency}".ToLowerInvariant()).SetSize(InputWidth);
        inputBackgrounds[currency] = cell.AddBackground(normalStyle);
        cell.Icon($"{currency}".ToLowerInvariant(), 34).Object.PinAt(new(0, 1), new(34), new(8, -6));
        var maxAmount = cell.Text("", Theme.Label with { Size = 14, Align = TextAlign.Right, Wraps = false });
        maxAmount.Object.PinAt(Vector2.One, new(InputWidth - 52, 34), new(-8, -6));
        var field = cell.TextField("0", width: InputWidth - 12, name: "amount");
        field.Object.PinAt(new(0.5f), new(InputWidth - 12, 42), new(0, 6));
        var less = Step("minus", 0);
        var more = Step("plus", 1);
        return cell.Add<CurrencyOfferInput>(input =>
        {
            (input.inputField, input.maxValueText, input.maxValueFormatString) = (field, maxAmount, new(Texts.FleaMarket, "most"));
            (input.lessButton, input.moreButton) = (less, more);
        });

        Button Step(string icon, float anchorX)
        {
            var button = cell.IconButton(ButtonStyle.See, icon, size: Theme.MinTouchSize, name: icon);
            button.Object.PinAt(new(anchorX, 0), new((InputWidth - 18) / 2, Theme.MinTouchSize), new(anchorX == 0 ? 6 : -6, 5));
            return button;
        }
    }

    ItemOfferInput BuildItemInput(SceneObject parent, NewInventory inventory)
    {
        var slot = parent.ItemSlot(inventory.draggingParent, inventory.uiItemList.optionalItemScrollView, "find");
        slot.Object.PinAt(new(1, 0), ItemCardFactory.CellSize, new(-Theme.SpacingL, Height + 2 * Theme.SpacingL));
        inputBackgrounds[CurrencyType.ITEM] = slot.Object.Child("wish").FillParent(-5).AddBackground(Theme.SelectionFrame);
        var remove = slot.Object.CloseButton();
        remove.Object.PinAt(Vector2.One, new(34, 36), new(8, 8));
        // the input needs these buttons, but they are invisible: the player taps the slot instead
        var (less, more) = (parent.Child("less").Add<Button>(), parent.Child("more").Add<Button>());
        return slot.Object.Add<ItemOfferInput>(input =>
        {
            (input.slotDropItem, input.removeItemButton, input.lessButton, input.moreButton) = (slot, remove, less, more);
            input.SetInventory(inventory);
            itemOfferInput = input;
        });
    }

    void BuildButtons(SceneObject column)
    {
        attemptsText = column.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = false });
        attemptsText.Object.SetSize(height: 20);
        bargainButton = column.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.FleaMarket, "offer_this"),
            () => OnBargain().Forget(), height: 56, name: "offer").PressOnEnter();
        discardButton = column.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.FleaMarket, "discard"),
            static () => Send(new TriggerOpenPopup(DiscardPopupName)), height: Theme.MinTouchSize, name: "send away");
        // the buttons for another attempt are below the discard button, so that a double tap on the offer button doesn't reach them
        extraBargainCostButton = column.CostButton("", name: "buy attempt");
        extraBargainAdButton = column.AdButton("", AD_LOCATION_EXTRA_BARGAIN);
    }
}
