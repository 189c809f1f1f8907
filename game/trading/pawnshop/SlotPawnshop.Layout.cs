namespace Vantor.UI;

partial class SlotPawnshop
{
    /// <summary>Height of the middle of a slot above the counter, in metres.</summary>
    public const float HeightAboveCounter = 0.24f;

    const float SlotWidth = 272, SlotHeight = 310, PortraitSize = 30, ButtonWidth = 154, ButtonHeight = 44, TwoButtonsHeight = 2 * ButtonHeight + 5,
        TimerWidth = 104, TimerHeight = 34, BalloonWidth = 98;

    public static readonly Vector2 SlotSize = new(SlotWidth, SlotHeight);

    /// <summary>The countdown to the next offer or to the end of an offer.</summary>
    SceneObject countdownArea = null!;

    /// <summary>The text that is shown while the slot is empty. SlotPawnshop hides it during a sale.</summary>
    SceneObject emptySlotSign = null!;

    WorldPositionFollower speechBalloonFollower = null!;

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
        var slotObject = row.AddChild("place").SetFixedSize(SlotWidth, SlotHeight);
        slotObject.Add<CachedUiLayer>();

        // an invisible background, so that the player can tap anywhere on the slot
        var background = slotObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var slot = slotObject.Add<SlotPawnshop>();
        slot.thisImage = background;
        slot.droppedSound = new() { audioClip = AudioList.PAWNSHOP_ITEM_PLACED_FOR_OFFER, audioType = AudioType.SFX };
        slotObject.Add<Button>().AddClickSound().Clicked.Add(slot.OnTap);

        slot.dropParent = slotObject.AddChild("held").PinAt(Anchor.Centre, size: new(1));
        slot.SetDraggableItemPrefab(itemCellTemplate, itemInfoPrefab: null, draggingParent, inventoryList);

        slot.BuildItemControls(slotObject);
        slot.BuildWaitingControls(slotObject);
        slot.BuildRentedSlotText(slotObject);
        slot.BuildOfferControls(slotObject);
        slot.slotTransition = slotObject.AddScaleTransition();
        EnlargeInTallWindow(slotObject, row);
        return slot;
    }

    /// <summary>Enlarges a slot on the counter while the window is taller than wide, because the places on the counter are farther apart then.</summary>
    /// <param name="slot">An object with a <see cref="ScaleTransition"/>.</param>
    public static void EnlargeInTallWindow(SceneObject slot, SceneObject row)
    {
        var slotTransition = slot.Get<ScaleTransition>()!;
        var enlargement = slot.Add<TallWindowEnlargement>(enlargement =>
        {
            enlargement.maxEnlargement = 1.4f;
            enlargement.growth = slotTransition;
            enlargement.screen = row.Parent!.Rect!;
        });

        // the slot grows to its enlarged size when it appears
        slotTransition.getEnlargement = enlargement.GetEnlargement;
    }

    /// <summary>Builds the frame that appears while the player drags an item, the plus sign, and the button that takes an item back.</summary>
    void BuildItemControls(SceneObject slot)
    {
        dropHighlight = slot.AddChild("light").PinAt(Anchor.Bottom, size: new(SlotWidth - 50, 190), offset: new(0, 96));
        dropHighlight.AddBackground(Theme.SelectionFrame);
        dropHighlight.SetActive(false);

        BuildPlusSign(slot);
        BuildTakeBackButton(slot);
    }

    /// <summary>Builds the plus sign, which grows and shrinks while the slot is empty.</summary>
    void BuildPlusSign(SceneObject slot)
    {
        const float size = 56;
        var plus = slot.AddIconDisc("plus", Theme.GreenBottom, size);
        plus.PinAt(Anchor.Bottom, size: new(size), offset: new(0, 114));
        plusSignPulse = plus.Add<AutoScale>(static pulse =>
        {
            pulse.frequency = 4;
            pulse.minMaxScale = new(0.94f, 1.06f);
        });
        hideImagesWhenOccupied = [.. plus.GetAllInBranch<Graphic>(withInactive: true)];
    }

    /// <summary>Builds the button that takes an item back. It is hidden until an item is in the slot.</summary>
    void BuildTakeBackButton(SceneObject slot)
    {
        const float size = 36;
        var button = slot.AddIconButton(ButtonStyle.Secondary, "inventory", size: size, name: "take back");
        button.PinAt(Anchor.Bottom, size: new(size), offset: new(96, 146));

        var transition = button.Object.Add<ScaleTransition>(static scale => scale.movementTime = 0.2f);
        transition.SetState(doEnable: false);
        SetRemoveButton(button, transition);
    }

    /// <summary>Builds what is shown while no buyer is there: the text for an empty slot, the countdown, and the buttons that shorten it.</summary>
    void BuildWaitingControls(SceneObject slot)
    {
        var emptySlotArea = slot.AddChild("free").PinAt(Anchor.Bottom, size: new(170, 34), offset: new(0, 48));
        emptySlotSign = emptySlotArea.AddChild("sign").FillParent();
        emptySlotSign.AddBackground(Theme.Pill);
        emptySlotSign.AddText(new LocalizedText(TextTables.Pawnshop, "free_place"), Theme.TextOnGlass with { FontSize = 15 }).FillParent(Theme.SpacingXS);
        noOfferObj = emptySlotArea.AddFadeTransition();

        BuildCountdown(slot);
        BuildHurryUpButtons(slot);
    }

    /// <summary>Builds the text that says for how many hours the player has rented the slot. It is hidden if the player owns the slot.</summary>
    void BuildRentedSlotText(SceneObject slot)
    {
        rentedSlotText = slot.AddEmptyText(Theme.TextOnPicture with { FontSize = 14 });
        rentedSlotText.PinAt(Anchor.Bottom, size: new(ButtonWidth, 24), offset: new(0, 92));
        rentedSlotText.Object.SetActive(false);
    }

    /// <summary>Builds the countdown, and above it the portraits of the manager who shortens the wait and of the buyer who has come.</summary>
    void BuildCountdown(SceneObject slot)
    {
        countdownArea = slot.AddChild("next offer").PinAt(Anchor.BottomLeft, size: new(TimerWidth, TimerHeight));
        offerTimer = countdownArea.AddTimer(TimerWidth, isOnDarkBackground: true, hasRing: true);
        offerTimer.FillParent();
        nextOfferObj = countdownArea.AddFadeTransition();

        var managerPortrait = countdownArea.AddRoundPortrait(CharacterType.AVA, ExpressionType.HAPPY, PortraitSize);
        managerPortrait.PinAt(Anchor.BottomLeft, size: new(PortraitSize), offset: new(78, 19));
        managerBuffTransition = managerPortrait.Object.AddScaleTransition();

        // stays empty until a buyer comes
        character = countdownArea.AddRoundPortrait(CharacterType.NONE, ExpressionType.NEUTRAL, PortraitSize);
        character.onAwake = false;
        character.PinAt(Anchor.Top, size: new(PortraitSize), offset: new(0, PortraitSize + 3));
    }

    /// <summary>Builds the two buttons that shorten the wait for a buyer: one for gems, and one that plays an ad.</summary>
    void BuildHurryUpButtons(SceneObject slot)
    {
        var buttons = slot.AddChild("hurry").PinAt(Anchor.BottomRight, size: new(ButtonWidth, TwoButtonsHeight), offset: new(-4, 0));
        hurryUpButton = buttons.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "hurry up");
        hurryUpButton.PinAt(Anchor.Top, size: new(ButtonWidth, ButtonHeight));

        // the ad button is below, where the button for the next offer will appear. So a tap there that comes too early costs no gems
        adHurryUpButton = buttons.AddAdButton(label: "", AdLocationIds.NextBuyer);
        adHurryUpButton.PinAt(Anchor.Bottom, size: new(ButtonWidth, ButtonHeight));
        waitingButtons = buttons.AddFadeTransition();
    }

    /// <summary>
    /// Places the timer at half the height of the buttons beside it. The buttons for an offer are in one row, the buttons that shorten the wait in two.
    /// </summary>
    void PositionTimer(bool hasOffer)
    {
        var buttonsHeight = hasOffer ? ButtonHeight : TwoButtonsHeight;
        countdownArea.Rect!.AnchoredPosition = new(4, (buttonsHeight - TimerHeight) / 2);
    }

    /// <summary>Builds what is shown while a buyer is there: the button that opens the offer, and the buyer's words.</summary>
    void BuildOfferControls(SceneObject slot)
    {
        var buttonArea = slot.AddChild("offer").PinAt(Anchor.BottomRight, size: new(ButtonWidth, ButtonHeight), offset: new(-4, 0));
        checkOfferButton = buttonArea.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Pawnshop, "see_offer"), height: ButtonHeight, name: "see offer");
        checkOfferButton.FillParent();
        offerButtons = buttonArea.AddFadeTransition();

        BuildSpeechBalloon(slot);
    }

    /// <summary>Builds the balloon with the buyer's words, which floats beside the buyer's head.</summary>
    void BuildSpeechBalloon(SceneObject slot)
    {
        var balloon = slot.AddChild("says").SetFixedSize(BalloonWidth, 76);
        balloon.Rect!.Pivot = Anchor.Left;

        // a square that stands on a corner. The balloon hides all of it except the corner that points to the buyer
        var tail = balloon.AddChild("tail").PinAt(Anchor.Left, size: new(16), offset: new(-6, -8));
        tail.LocalEulerAngles = new(0, 0, 45);
        tail.AddBackground(BoxStyle.Plain with { FillColour = Theme.Card.FillColour });

        balloon.AddChild("paper").FillParent().AddBackground(Theme.Card with { EdgeHeight = 3, CornerRadius = 14 });

        characterText = balloon.AddEmptyText(Theme.CardName with { FontSize = 13, MinFontSize = 10, LineHeightFactor = 1.05f });
        characterText.FillParent(6);

        // keeps the balloon beside the buyer's head
        speechBalloonFollower = balloon.Add<WorldPositionFollower>();

        // the buyer's portrait above the countdown appears and disappears together with the balloon
        characterGroup = balloon.AddScaleTransition();
        characterGroup.groups = [.. characterGroup.groups, character.Object.AddScaleTransition()];
    }
}
