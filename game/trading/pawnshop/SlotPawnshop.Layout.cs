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
        component.dropParent = slot.AddChild("held").PinAt(new(0.5f), new(1));
        component.SetDraggableItemPrefab(itemCellTemplate, null, draggingParent, inventoryList);

        var glow = slot.AddChild("light").PinAt(new(0.5f, 0), new(SlotWidth - 50, 190), new(0, 96));
        glow.AddBackground(Theme.SelectionFrame);
        glow.SetActive(false);
        component.dropHighlight = glow;

        var plus = slot.AddIconDisc("plus", Theme.GreenBottom, 56);
        plus.PinAt(new(0.5f, 0), new(56), new(0, 114));
        component.plusSign = plus.Add<AutoScale>(static breath =>
        {
            breath.frequency = 4;
            breath.minMaxScale = new(0.94f, 1.06f);
        });
        component.hideImagesWhenOccupied = [.. plus.GetAllInBranch<Graphic>(withInactive: true)];

        var remove = slot.AddIconButton(ButtonStyle.Secondary, "inventory", size: 36, name: "take back");
        remove.Object.PinAt(new(0.5f, 0), new(36), new(96, 146));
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
        var free = slot.AddChild("free").PinAt(new(0.5f, 0), new(170, 34), new(0, 48));
        free.AddBackground(Theme.Pill);
        free.AddText(new LocalizedText(TextTables.Pawnshop, "free_place"), Theme.TextOnGlass with { FontSize = 15 }).Object.FillParent(Theme.SpacingXS);
        noOfferObj = free.AddFadeTransition();

        nextOffer = slot.AddChild("next offer").PinAt(new(0, 0), new(104, TimerHeight));
        offerTimer = nextOffer.AddTimer(104, isOnDarkBackground: true, hasRing: true);
        offerTimer.Object.FillParent();
        nextOfferObj = nextOffer.AddFadeTransition();

        var face = nextOffer.AddRoundPortrait(CharacterType.AVA, ExpressionType.HAPPY, 30);
        face.Object.PinAt(new(0, 0), new(30), new(78, 19));
        managerBuffTransition = face.Object.AddScaleTransition();

        var waiting = slot.AddChild("hurry").PinAt(new(1, 0), new(154, TwoButtonsHeight), new(-4, 0));
        hurryUpButton = waiting.AddCostButton("", style: ButtonStyle.Navigation, name: "hurry up");
        hurryUpButton.Object.PinAt(new(0.5f, 1), new(154, ButtonHeight));
        // puts the ad button, and not the one that costs gems, where the button for the next offer will appear, because the player may tap too early
        adHurryUpButton = waiting.AddAdButton("", AdLocationIds.NextBuyer);
        adHurryUpButton.Object.PinAt(new(0.5f, 0), new(154, ButtonHeight));
        waitingButtons = waiting.AddFadeTransition();

        rentedSlotText = slot.AddText("", Theme.TextOnPicture with { FontSize = 14 });
        rentedSlotText.Object.PinAt(new(0.5f, 0), new(154, 24), new(0, 92)).SetActive(false);
    }

    /// <summary>
    /// Places the timer at half the height of the buttons beside it. The buttons for an offer are in one row, the buttons that shorten the wait in two.
    /// </summary>
    void PositionTimer(bool hasOffer) => nextOffer.Rect!.AnchoredPosition = new(4, ((hasOffer ? ButtonHeight : TwoButtonsHeight) - TimerHeight) / 2);

    void BuildOfferControls(SceneObject slot)
    {
        var check = slot.AddChild("offer").PinAt(new(1, 0), new(154, ButtonHeight), new(-4, 0));
        checkOfferButton = check.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Pawnshop, "see_offer"), height: ButtonHeight, name: "see offer");
        checkOfferButton.Object.FillParent();
        offerButtons = check.AddFadeTransition();

        var says = slot.AddChild("says").PinAt(new(0.5f, 0), new(SlotWidth - 8, PortraitSize), new(0, ButtonHeight + 5));
        var bubble = says.AddChild("bubble").FillParent();
        bubble.Rect!.OffsetMin = new(PortraitSize / 2, 0);
        bubble.AddBackground(Theme.Card with { EdgeHeight = 3, CornerRadius = 14 });
        characterText = bubble.AddText("", Theme.CardName with { FontSize = 14, MinFontSize = 10, Align = TextAlign.Left, LineHeightFactor = 1.1f });
        characterText.Object.FillParent(6);
        characterText.Rect.OffsetMin = new(PortraitSize / 2 + Theme.SpacingXS, 6);
        var disc = says.AddChild("disc").PinAt(new(0, 0.5f), new(PortraitSize + 4), new(-2, 1));
        disc.AddBackground(Theme.Disc with { BorderWidth = 2, BorderColour = Colour.White });
        character = disc.AddCharacter(CharacterType.NONE, size: PortraitSize);
        character.onAwake = false;
        character.Object.PinAt(new(0.5f), new(PortraitSize));
        characterGroup = says.AddScaleTransition();
    }
}
