using UI.Items;

namespace Vantor.UI;

partial class HaulView
{
    /// <summary>The number of cards in each row of the item list, and of the rows that fit into the panel.</summary>
    const int ColumnCount = 4, VisibleRowCount = 3;

    const float ItemPanelWidth = 590, ItemPanelHeight = 672, SignHeight = 46;

    Text offerText = null!;
    SceneObject itemListPanel = null!, itemListArea = null!;

    /// <summary>The height of a row of cards and the space below it.</summary>
    static float RowHeight => ItemCardFactory.SmallCardSize.Y + Theme.SpacingS;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("haul").FillParent();
        var window = root.AddChild("window").FillParent();
        window.Add<TallWindowLayer>();

        var controller = root.Add<HaulController>();
        var view = root.Add<HaulView>(view =>
        {
            view.itemCellPrefab = ItemListFactory.CellTemplate;
            view.BuildLoadSigns(window, onUpgrade: controller.OfferMoreSlots);
            view.BuildHints(window);
            view.BuildOffers(window);
            view.BuildItemPanel(window, onLeave: controller.TryToLeaveHaul);
            view.itemInfoView = ItemFullView.Build(root);
        });
        controller.haulView = view;

        var fade = AddFadeAndHide(root, window);
        return root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(controller.AllowLoadChanges);
            page.onEnterPage.Add(view.FillView);
        });
    }

    /// <summary>Adds the transition that fades the window in when the player enters the page. Until then, the window is hidden.</summary>
    static CanvasGroupTransition AddFadeAndHide(SceneObject root, SceneObject window)
    {
        var fade = root.Add<CanvasGroupTransition>(transition =>
        {
            transition.objectToTween = window;
            transition.disableGOWhenDone = true;
            transition.movementTime = 0.25f;
        });
        fade.SetState(false);
        return fade;
    }

    /// <summary>Builds the signs that show how full the car is and what its load is worth, and beside them the button for more slots.</summary>
    void BuildLoadSigns(SceneObject window, Action onUpgrade)
    {
        var signs = window.AddRow(name: "signs").PinAt(Anchor.BottomLeft, size: new(620, 54), offset: new(Theme.SpacingL));
        var capacitySign = BuildCapacitySign(signs);
        AddCaption(capacitySign, "on_the_car");

        var (worthSign, worthNumber) = AddValueSign(signs, icon: "net_worth");
        itemsCarNewtworth = worthNumber;
        AddCaption(worthSign, "adds_to_worth");

        var upgradeLabel = new LocalizedText(TextTables.Haul, "more_room");
        upgradeButton = signs.AddActionButton(ButtonStyle.Primary, upgradeLabel, onUpgrade, width: 170, height: SignHeight, name: "upgrade").Object;
    }

    /// <summary>Builds the sign that shows how many of the car's slots are occupied.</summary>
    SceneObject BuildCapacitySign(SceneObject signs)
    {
        const float width = 190;
        var (sign, text) = signs.AddAmountPill("pickup", width);
        sign.SetSize(width, SignHeight);
        var carIcon = sign.Find("picture")!;
        carPicture = carIcon.Get<Image>()!;
        AddTrailerSlotsSign(carIcon);

        capacityHaulCar = sign.Add<HaulCarCapacityStoredComponent>(component =>
        {
            component.updatableValue = AddUpdatableValue(text);
            component.updatableValue.fullFeedback = AddShakeAnimation(sign);
            component.iconPosition = carIcon;
        });
        return sign;
    }

    /// <summary>Adds a small sign below the car's icon, with the number of slots that belong to the trailer. The total beside the icon includes them.</summary>
    void AddTrailerSlotsSign(SceneObject carIcon)
    {
        TrailerSlotsSign = carIcon.AddChild("bucket").PinAt(Anchor.Bottom, size: new(40, 20), offset: new(0, -10));
        TrailerSlotsSign.AddBackground(Theme.Pill);
        TrailerSlotsText = TrailerSlotsSign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Wraps = false });
        TrailerSlotsText.FillParent();
    }

    /// <summary>Builds two signs at the same place, of which at most one is visible: one says that the car or the storage is full, the other how to load the
    /// empty car.</summary>
    void BuildHints(SceneObject window)
    {
        var fullSign = AddSign("full", Theme.Badge);
        capacityWarningText = fullSign.AddEmptyText(Theme.TextOnPicture);
        capacityWarningText.FillParent(margin: Theme.SpacingXS);
        carFullTransition = fullSign.AddScaleTransition();

        var emptySign = AddSign("empty", Theme.Pill);
        var loadHint = emptySign.AddText(new LocalizedText(TextTables.Haul, "tap_to_load"), Theme.TextOnGlass with { FontSize = 19 });
        loadHint.FillParent(margin: Theme.SpacingXS);
        carEmptyTransition = emptySign.AddScaleTransition();

        SceneObject AddSign(string name, BoxStyle style)
        {
            var sign = window.AddChild(name).PinAt(Anchor.TopLeft, size: new(300, 46), offset: new(Theme.SpacingL, -96));
            sign.Add<BoxGraphic>(shape => shape.Style = style);
            return sign;
        }
    }

    /// <summary>Builds the button that offers a trailer or a larger car, and the sign of a rented trailer.</summary>
    void BuildOffers(SceneObject window)
    {
        const float width = 230, height = 46;
        var offers = window.AddColumn(spacing: Theme.SpacingXS, name: "offers");
        offers.PinAt(Anchor.TopLeft, size: new(width, 120), offset: new(Theme.SpacingL, -150));

        var offerLabel = new LocalizedText(TextTables.Haul, "larger_car");
        var offerButton = offers.AddActionButton(ButtonStyle.Accent, offerLabel, OpenOffers, width, height, name: "offers");

        OfferButton = offerButton.Object;
        offerText = offerButton.textButton!;

        RentSign = offers.AddChild("rented").SetSize(width, height);
        FillRentSign();
        RentSign.SetActive(false);
    }

    /// <summary>Builds the content of the sign that shows how long the trailer is still rented: for a number of hauls, or until a time. If a larger car is for
    /// sale, a plus appears on the sign, and a tap opens the offers.</summary>
    void FillRentSign()
    {
        RentSign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        RentSignButton = RentSign.Add<Button>(static button => button.Clicked.Add(OpenOffers));

        RemainingHaulsText = RentSign.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        RemainingHaulsText.FillParent(margin: Theme.SpacingXS);
        RentTimer = RentSign.AddTimer(isOnDarkBackground: true);
        RentTimer.PinAt(Anchor.Centre, size: new(150, 34));

        RentSignPlus = RentSign.AddIcon("plus", 18).Object;
        RentSignPlus.PinAt(Anchor.Right, size: new(18), offset: new(-12, 0));
    }

    static void OpenOffers() => Send(new TriggerOpenPopup(HaulCarSlotsIAPView.PageName));

    /// <summary>Builds the panel with the won items, the number of items in the storage, and the button that ends the loading.</summary>
    void BuildItemPanel(SceneObject window, Action onLeave)
    {
        itemListPanel = window.AddPanel(title: "", body => BuildItemPanelBody(body, onLeave), ItemPanelWidth, ItemPanelHeight);

        // unlike the fixed title of AddPanel, this one changes with the language
        var title = itemListPanel.Find("title")!.Get<Text>()!;
        title.Localize(new(TextTables.Haul, "haul_title"));

        PinItemPanel(ItemPanelHeight);
        StretchItemPanelToWindowHeight();
        BuildStorageSign(titleBar: itemListPanel.Find("head")!);
    }

    /// <summary>Builds the sign that shows how many items the storage contains. It shakes when the storage is full.</summary>
    void BuildStorageSign(SceneObject titleBar)
    {
        const float width = 150, height = 38;
        var (sign, text) = titleBar.AddAmountPill("inventory", width);
        sign.PinAt(Anchor.Right, size: new(width, height), offset: new(-Theme.SpacingL, 0));
        StoredCount = AddUpdatableValue(text);
        StoredCount.fullFeedback = AddShakeAnimation(sign);
    }

    /// <summary>Makes the panel almost as high as the window, so that a larger window shows more of the list.</summary>
    void StretchItemPanelToWindowHeight()
    {
        var panelRect = itemListPanel.Rect!;
        panelRect.AnchorMin = Anchor.BottomRight;
        panelRect.AnchorMax = Anchor.TopRight;
        panelRect.SizeDelta = new(ItemPanelWidth, -2 * Theme.SpacingL);
    }

    /// <summary>Builds the list of the won items. Below it are the value of those that are left behind, and the button that ends the loading.</summary>
    void BuildItemPanelBody(SceneObject body, Action onLeave)
    {
        var bodyLayout = body.Get<ColumnLayout>()!;
        bodyLayout.Spacing = Theme.SpacingS;
        bodyLayout.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);
        BuildItemList(body);

        var foot = body.AddRow(spacing: Theme.SpacingM, name: "foot").CentreChildrenVertically();
        var leftBehindColumn = foot.AddColumn(spacing: 2, name: "left").SetSize(grow: 1);
        leftBehindColumn.AddText(new LocalizedText(TextTables.Haul, "stays_behind"), Theme.Label with { Wraps = false });
        leftBehindItemsValue = AddValueSign(leftBehindColumn, icon: "sc", height: 38).Number;

        var leaveLabel = new LocalizedText(TextTables.Haul, "drive_home");
        foot.AddActionButton(ButtonStyle.Accent, leaveLabel, onLeave, width: 270, name: "leave").PressOnEnterKey();
    }

    void BuildItemList(SceneObject body)
    {
        const float borderWidth = 2, spaceAroundCards = Theme.SpacingXS + 2;

        itemListArea = body.AddSunkenPanel(height: VisibleRowCount * RowHeight + Theme.SpacingS);
        itemListArea.Get<LayoutElement>()!.FlexibleHeight = 1;
        itemsScrollRect = itemListArea.AddScrollView(BuildItemGrid, padding: new Insets(spaceAroundCards));
        itemsScrollRect.FillParent(margin: borderWidth);
    }

    void BuildItemGrid(SceneObject list) => itemsGroup = list.AddGrid(ItemCardFactory.SmallCardSize, ColumnCount, Theme.SpacingS);

    /// <summary>Places the panel at the right edge, or above the car in a tall window, where the car needs the whole width.</summary>
    void PinItemPanel(float height)
    {
        // the offers are above the panel
        const float offersHeight = 260;
        if (World.Ui.IsScreenTall)
            itemListPanel.PinAt(Anchor.Top, size: new(ItemPanelWidth, height), offset: new(0, -offersHeight));
        else
            itemListPanel.PinAt(Anchor.Right, size: new(ItemPanelWidth, height), offset: new(-Theme.SpacingL, 0));
    }

    /// <summary>Makes the panel smaller if the player has won only a few items. The panel then no longer grows with the window.</summary>
    void FitListHeight(int itemCount)
    {
        var rowCount = Math.Min(VisibleRowCount, (itemCount + ColumnCount - 1) / ColumnCount); // rounded up
        var canGrowWithWindow = rowCount == VisibleRowCount && !World.Ui.IsScreenTall;
        if (canGrowWithWindow)
            return;

        itemListArea.SetSize(height: rowCount * RowHeight + Theme.SpacingS);
        var unusedHeight = (VisibleRowCount - rowCount) * RowHeight;
        PinItemPanel(ItemPanelHeight - unusedHeight);
    }

    /// <summary>Adds a tick to one corner of an item's cell, and a button for the item's details to another.</summary>
    static void AddCellCorners(ItemCell cell)
    {
        var tick = cell.Object.AddChild("loaded").PinAt(Anchor.BottomRight, size: new(30), offset: new(7, -13));
        tick.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 });
        tick.AddIcon("check", 18).PinAt(Anchor.Centre, size: new(18));

        // the cells of the items on the car are selected, and show this tick
        cell.checkImageFeedback = tick;
        cell.useSelectImageFeedback = true;

        var details = cell.Object.Add<DispatchItemInfoRequest>(request => request.itemCell = cell);
        cell.Object.AddDetailsButton(details.TriggerItemInfo, centre: new(7));
    }

    /// <summary>Adds a caption above a sign.</summary>
    static void AddCaption(SceneObject sign, string key)
    {
        var signWidth = sign.Get<LayoutElement>()!.PreferredWidth;
        var caption = sign.AddText(new LocalizedText(TextTables.Haul, key), Theme.TextOnPicture with { FontSize = 15 });
        caption.PinAt(Anchor.Top, size: new(signWidth, 22), offset: new(0, 24));
    }

    /// <summary>Adds a sign with an icon and a number.</summary>
    static (SceneObject Sign, UpdatableValue Number) AddValueSign(SceneObject parent, string icon, float height = SignHeight)
    {
        const float width = 150;
        var (sign, text) = parent.AddAmountPill(icon, width);
        sign.SetSize(width, height);

        // the number would often run backwards if it counted, because the player loads items faster than it can count
        var number = AddUpdatableValue(text);
        number.skipsCounting = true;
        return (sign, number);
    }

    static UpdatableValue AddUpdatableValue(Text text) => text.Object.Add<UpdatableValue>(value => value.valueText = text);

    /// <summary>Adds an animation that shakes the sign when the car or the storage is full.</summary>
    static TriggerAnimator AddShakeAnimation(SceneObject sign)
    {
        var animator = sign.Add<Animator>()
            .AddState(new("rest"))
            .AddState(new("full", Seconds: 0.45f) { ShowAtProgress = Shake, NextStateName = "rest" })
            .AddTransition("rest", "full", static self => self.HasTrigger("full"));
        return sign.Add<TriggerAnimator>(trigger =>
        {
            trigger.animator = animator;
            trigger.triggerAnimationName = "full";
        });

        // the sign grows and shrinks twice, the second time less
        void Shake(float progress)
        {
            var growth = 0.18f * MathF.Sin(progress * MathF.PI * 4);
            var remainingStrength = 1 - progress;
            sign.LocalScale = new(1 + growth * remainingStrength);
        }
    }
}
