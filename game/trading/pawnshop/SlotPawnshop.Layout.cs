namespace Vantor.UI;

partial class SlotPawnshop
{
    /// <summary>Height of the middle of a slot above the counter, in metres.</summary>
    public const float HeightAboveCounter = 0.24f;

    const float SlotWidth = 272, SlotHeight = 310, PortraitSize = 46, ButtonHeight = 44, TwoButtonsHeight = 2 * ButtonHeight + 5, TimerHeight = 34;

    public static readonly Vector2 SlotSize = new(SlotWidth, SlotHeight);

    SceneObject nextOffer = null!;

    /// <summary>Template of an item cell without a picture, because the item is shown as a model in the room.</summary>
    static readonly PooledTemplate<ItemCell> itemCellTemplate = new("laid", static parent =>
    {
        var cell = parent.AddChild("laid");
        var drag = cell.Add<DraggableElement>();
        return cell.Add<ItemCell>(itemCell =>
        {
            itemCell.draggableItem = cell.Add<DraggableItem>(item =>
            {
                item.dragItem = drag;
                item.thisItem = itemCell;
            });
            itemCell.OnSetItemEvent.Add(item => cell.GetInParents<SlotPawnshop>()?.counterSlot.ShowItem(item));
        });
    });

    public static SlotPawnshop Build(SceneObject row, SceneObject draggingParent, DraggableItemScrollView inventoryList)
    {
        var slot = row.AddChild("place").SetSize(SlotWidth, SlotHeight);
        slot.Rect!.SizeDelta = SlotSize;
        slot.Add<CachedUiLayer>();
        var background = slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var component = slot.Add<SlotPawnshop>();
        slot.Add<Button>().AddClickSound().Clicked.Add(component.OnTap);
        component.thisImage = background;
        component.dropParent = slot.AddChild("held").PinAt(Anchor.Centre, size: new(1));
        component.SetDraggableItemPrefab(itemCellTemplate, null, draggingParent, inventoryList);

        var glow = slot.AddChild("light").PinAt(Anchor.Bottom, size: new(SlotWidth - 50, 190), offset: new(0, 96));
        glow.AddBackground(Theme.SelectionFrame);
        glow.SetActive(false);
        component.dropHighlight = glow;

        var plus = slot.AddIconDisc("plus", Theme.GreenBottom, 56);
        plus.PinAt(Anchor.Bottom, size: new(56), offset: new(0, 114));
        component.plusSign = plus.Add<AutoScale>(static breath =>
        {
            breath.frequency = 4;
            breath.minMaxScale = new(0.94f, 1.06f);
        });
        component.hideImagesWhenOccupied = [.. plus.GetAllInBranch<Graphic>(withInactive: true)];

        var remove = slot.AddIconButton(ButtonStyle.Secondary, "inventory", size: 36, name: "take back");
        remove.PinAt(Anchor.Bottom, size: new(36), offset: new(96, 146));
        component.buttonRemoveItem = remove;
        component.removeItemButton = remove.Object.Add<ScaleTransition>(static shown => shown.movementTime = 0.2f);
        component.removeItemButton.SetState(false);

        component.BuildWaitingControls(slot);
        component.BuildOfferControls(slot);
        component.slotTransition = slot.AddScaleTransition();
        return component;
    }

    void BuildWaitingControls(SceneObject slot)
    {
        var free = slot.AddChild("free").PinAt(Anchor.Bottom, size: new(170, 34), offset: new(0, 48));
        free.AddBackground(Theme.Pill);
        free.AddText(new LocalizedText(TextTables.Pawnshop, "free_place"), Theme.TextOnGlass with { FontSize = 15 }).FillParent(Theme.SpacingXS);
        noOfferObj = free.AddFadeTransition();

        nextOffer = slot.AddChild("next offer").PinAt(Anchor.BottomLeft, size: new(104, TimerHeight));
        offerTimer = nextOffer.AddTimer(width: 104, isOnDarkBackground: true, hasRing: true);
        offerTimer.FillParent();
        nextOfferObj = nextOffer.AddFadeTransition();

        var face = nextOffer.AddRoundPortrait(CharacterType.AVA, ExpressionType.HAPPY, 30);
        face.PinAt(Anchor.BottomLeft, size: new(30), offset: new(78, 19));
        managerBuffTransition = face.Object.AddScaleTransition();

        var waiting = slot.AddChild("hurry").PinAt(Anchor.BottomRight, size: new(154, TwoButtonsHeight), offset: new(-4, 0));
        hurryUpButton = waiting.AddCostButton("", style: ButtonStyle.Navigation, name: "hurry up");
        hurryUpButton.PinAt(Anchor.Top, size: new(154, ButtonHeight));

        // puts the ad button, and not the one that costs gems, where the button for the next offer will appear, because the player may tap too early
        adHurryUpButton = waiting.AddAdButton("", AdLocationIds.NextBuyer);
        adHurryUpButton.PinAt(Anchor.Bottom, size: new(154, ButtonHeight));
        waitingButtons = waiting.AddFadeTransition();

        rentedSlotText = slot.AddEmptyText(Theme.TextOnPicture with { FontSize = 14 });
        rentedSlotText.Object.PinAt(Anchor.Bottom, size: new(154, 24), offset: new(0, 92)).SetActive(false);
    }

    /// <summary>
    /// Places the timer at half the height of the buttons beside it. The buttons for an offer are in one row, the buttons that shorten the wait in two.
    /// </summary>
    void PositionTimer(bool hasOffer) => nextOffer.Rect!.AnchoredPosition = new(4, ((hasOffer ? ButtonHeight : TwoButtonsHeight) - TimerHeight) / 2);

    void BuildOfferControls(SceneObject slot)
    {
        var check = slot.AddChild("offer").PinAt(Anchor.BottomRight, size: new(154, ButtonHeight), offset: new(-4, 0));
        checkOfferButton = check.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Pawnshop, "see_offer"), height: ButtonHeight, name: "see offer");
        checkOfferButton.FillParent();
        offerButtons = check.AddFadeTransition();

        var says = slot.AddChild("says").PinAt(Anchor.Bottom, size: new(SlotWidth - 8, PortraitSize), offset: new(0, ButtonHeight + 5));
        var bubble = says.AddChild("bubble").FillParent();
        bubble.Rect!.OffsetMin = new(PortraitSize / 2, 0);
        bubble.AddBackground(Theme.Card with { EdgeHeight = 3, CornerRadius = 14 });
        characterText = bubble.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 10, Align = TextAlign.Left, LineHeightFactor = 1.1f });
        characterText.FillParent(6);
        characterText.Rect.OffsetMin = new(PortraitSize / 2 + Theme.SpacingXS, 6);
        var disc = says.AddChild("disc").PinAt(Anchor.Left, size: new(PortraitSize + 4), offset: new(-2, 1));
        disc.AddBackground(Theme.Disc with { BorderWidth = 2, BorderColour = Colour.White });
        character = disc.AddCharacter(CharacterType.NONE, size: PortraitSize);
        character.onAwake = false;
        character.PinAt(Anchor.Centre, size: new(PortraitSize));
        characterGroup = says.AddScaleTransition();
    }
}
