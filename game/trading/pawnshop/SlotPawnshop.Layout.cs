namespace Vantor.UI;

partial class SlotPawnshop
{
    /// <summary>Height of the middle of a slot above the counter, in metres.</summary>
    public const float Height = 0.24f;

    const float Width = 272, Tall = 310, Portrait = 46, Row = 44, TwoRows = 2 * Row + 5, TimeHeight = 34;

    public static readonly Vector2 Size = new(Width, Tall);

    SceneObject nextOffer = null!;

    /// <summary>Template of an item cell without a picture, because the item is shown as a model in the room.</summary>
    static readonly PooledTemplate<ItemCell> cellTemplate = new("laid", static parent =>
    {
        var cell = parent.Child("laid");
        var drag = cell.Add<DragItem>();
        return cell.Add<ItemCell>(itemCell =>
        {
            itemCell.draggableItem = cell.Add<DraggableItem>(item =>
            {
                item.dragItem = drag;
                item.thisItem = itemCell;
            });
            itemCell.OnSetItemEvent.Add(item => cell.GetInParents<SlotPawnshop>()?.place.ShowItem(item));
        });
    });

    public static SlotPawnshop Build(SceneObject row, SceneObject draggingParent, DraggableItemScrollView inventoryList)
    {
        var slot = row.Child("place").SetSize(Width, Tall);
        slot.Rect!.SizeDelta = Size;
        slot.Add<TextureLayer>();
        var background = slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var component = slot.Add<SlotPawnshop>();
        slot.Add<Button>().AddClickSound().Clicked.Add(component.OnTap);
        component.thisImage = background;
        component.dropParent = slot.Child("held").PinAt(new(0.5f), new(1));
        component.SetDraggableItemPrefab(cellTemplate, null, draggingParent, inventoryList);

        var glow = slot.Child("light").PinAt(new(0.5f, 0), new(Width - 50, 190), new(0, 96));
        glow.AddBackground(Theme.SelectionFrame);
        glow.SetActive(false);
        component.detectedLight = glow;

        var plus = slot.IconDisc("plus", Theme.GreenBelow, 56);
        plus.PinAt(new(0.5f, 0), new(56), new(0, 114));
        component.plusSign = plus.Add<AutoScale>(static breath =>
        {
            breath.frequency = 4;
            breath.minMaxScale = new(0.94f, 1.06f);
        });
        component.hideImagesWhenOccupied = [.. plus.GetAllInBranch<Graphic>(withInactive: true)];

        var remove = slot.IconButton(ButtonStyle.Secondary, "inventory", size: 36, name: "take back");
        remove.Object.PinAt(new(0.5f, 0), new(36), new(96, 146));
        component.buttonRemoveItem = remove;
        component.removeItemButton = remove.Object.Add<ScaleTransition>(static shown => shown.movementTime = 0.2f);
        component.removeItemButton.SetState(false);

        component.FillWait(slot);
        component.FillOffer(slot);
        component.slotTransition = slot.AddScaleTransition();
        return component;
    }

    void FillWait(SceneObject slot)
    {
        var free = slot.Child("free").PinAt(new(0.5f, 0), new(170, 34), new(0, 48));
        free.AddBackground(Theme.Pill);
        free.Text(new LocalizedText(Texts.Pawnshop, "free_place"), Theme.TextOnGlass with { Size = 15 }).Object.FillParent(Theme.SpacingXS);
        noOfferObj = free.AddFadeTransition();

        nextOffer = slot.Child("next offer").PinAt(new(0, 0), new(104, TimeHeight));
        offerTimer = nextOffer.Timer(104, isOnDarkBackground: true, hasRing: true);
        offerTimer.Object.FillParent();
        nextOfferObj = nextOffer.AddFadeTransition();

        var face = nextOffer.Portrait(CharacterType.AVA, ExpressionType.HAPPY, 30);
        face.Object.PinAt(new(0, 0), new(30), new(78, 19));
        managerBuffTransition = face.Object.AddScaleTransition();

        var waiting = slot.Child("hurry").PinAt(new(1, 0), new(154, TwoRows), new(-4, 0));
        hurryUpButton = waiting.CostButton("", style: ButtonStyle.See, name: "hurry up");
        hurryUpButton.Object.PinAt(new(0.5f, 1), new(154, Row));
        // the ad button is where the offer button will appear, so that a tap that comes too late doesn't spend gems
        adHurryUpButton = waiting.AdButton("", AdLocations.NextBuyer);
        adHurryUpButton.Object.PinAt(new(0.5f, 0), new(154, Row));
        waitingButtons = waiting.AddFadeTransition();

        rentedSlotText = slot.Text("", Theme.TextOnPicture with { Size = 14 });
        rentedSlotText.Object.PinAt(new(0.5f, 0), new(154, 24), new(0, 92)).SetActive(false);
    }

    /// <summary>Centres the timer beside the buttons, which take one or two rows.</summary>
    void PositionTimer(bool hasOffer) => nextOffer.Rect!.AnchoredPosition = new(4, ((hasOffer ? Row : TwoRows) - TimeHeight) / 2);

    void FillOffer(SceneObject slot)
    {
        var check = slot.Child("offer").PinAt(new(1, 0), new(154, Row), new(-4, 0));
        checkOfferButton = check.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Pawnshop, "see_offer"), height: Row, name: "see offer");
        checkOfferButton.Object.FillParent();
        offerButtons = check.AddFadeTransition();

        var says = slot.Child("says").PinAt(new(0.5f, 0), new(Width - 8, Portrait), new(0, Row + 5));
        var bubble = says.Child("bubble").FillParent();
        bubble.Rect!.OffsetMin = new(Portrait / 2, 0);
        bubble.AddBackground(Theme.Card with { Edge = 3, Radius = 14 });
        characterText = bubble.Text("", Theme.CardName with { Size = 14, MinSize = 10, Align = TextAlign.Left, LineHeight = 1.1f });
        characterText.Object.FillParent(6);
        characterText.Rect.OffsetMin = new(Portrait / 2 + Theme.SpacingXS, 6);
        var disc = says.Child("disc").PinAt(new(0, 0.5f), new(Portrait + 4), new(-2, 1));
        disc.AddBackground(Theme.Disc with { Border = 2, BorderColour = Colour.White });
        character = disc.Person(CharacterType.NONE, size: Portrait);
        character.onAwake = false;
        character.Object.PinAt(new(0.5f), new(Portrait));
        characterGroup = says.AddScaleTransition();
    }
}
