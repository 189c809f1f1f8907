using UI.Items;

namespace Vantor.UI;

partial class HaulView
{
    const int Columns = 4, Rows = 3;
    const float ListWidth = 590, ListHeight = 672, SignWidth = 190;

    Text offerText = null!;
    SceneObject itemListPanel = null!, itemListArea = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("haul").FillParent();
        var window = root.AddChild("window").FillParent();
        var controller = root.Add<HaulController>();
        var view = root.Add<HaulView>(view =>
        {
            view.itemCellPrefab = ItemListFactory.CellTemplate;
            view.BuildCar(window, controller.OfferMoreSlots);
            view.BuildList(window, controller.TryToLeaveHaul);
            view.itemInfoView = ItemFullView.Build(root);
        });
        controller.haulView = view;
        var shown = root.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = window;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.25f;
        });
        shown.SetState(false);
        return root.Add<UIPage>(page =>
        {
            page.transitions = [shown];
            page.onEnterPage.Add(controller.AllowLoadChanges);
            page.onEnterPage.Add(view.FillView);
        });
    }

    /// <summary>Builds the signs and buttons beside the car: how full it is, what its load is worth, and how to get more slots.</summary>
    void BuildCar(SceneObject window, Action offerMoreRoom)
    {
        var signs = window.AddRow(null, Theme.SpacingS, name: "signs");
        signs.PinAt(Vector2.Zero, size: new(620, 54), offset: new(Theme.SpacingL, Theme.SpacingL));
        signs.Get<RowLayout>()!.Alignment = new(0, 0.5f);
        BuildCapacity(signs);
        itemsCarNewtworth = AddValueSign(signs, "net_worth");
        AddCaption(capacityHaulCar.Object, "on_the_car");
        AddCaption(itemsCarNewtworth.Object.Parent!, "adds_to_worth");
        upgradeButton = signs.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Haul, "more_room"), offerMoreRoom, 170, 46, "upgrade").Object;

        var fullSign = window.AddChild("full").PinAt(Anchor.TopLeft, size: new(300, 46), offset: new(Theme.SpacingL, -96));
        fullSign.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge);
        capacityWarningText = fullSign.AddText("", Theme.TextOnPicture);
        capacityWarningText.FillParent(Theme.SpacingXS);
        carFullTransition = fullSign.AddScaleTransition();
        var emptySign = window.AddChild("empty").PinAt(Anchor.TopLeft, size: new(300, 46), offset: new(Theme.SpacingL, -96));
        emptySign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        emptySign.AddText(new LocalizedText(TextTables.Haul, "tap_to_load"), Theme.TextOnGlass with { FontSize = 19 }).FillParent(Theme.SpacingXS);
        carEmptyTransition = emptySign.AddScaleTransition();

        var offers = window.AddColumn(null, Theme.SpacingXS, name: "offers");
        offers.PinAt(Anchor.TopLeft, size: new(230, 120), offset: new(Theme.SpacingL, -150));
        var offer = offers.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Haul, "larger_car"), OpenOffers, 230, 46, "offers");
        (buyCarBucketGroup, offerText) = (offer.Object, offer.textButton!);
        rentCarBucketGroup = offers.AddChild("rented").SetSize(230, 46);
        rentCarBucketGroup.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        rentCarBucketContentButton = rentCarBucketGroup.Add<Button>(static button => button.Clicked.Add(OpenOffers));
        textRentCarBucketDuration = rentCarBucketGroup.AddText("", Theme.TextOnGlass with { FontSize = 15 });
        textRentCarBucketDuration.FillParent(Theme.SpacingXS);
        timerRentCarBucketDurationPerTime = rentCarBucketGroup.AddTimer(isOnDarkBackground: true);
        objTimerRentCarBucketDurationPerTime = timerRentCarBucketDurationPerTime.Object.PinAt(Anchor.Centre, size: new(150, 34));
        rentCarBucketButton = rentCarBucketGroup.AddIcon("plus", 18).Object.PinAt(Anchor.Right, size: new(18), offset: new(-12, 0));
        rentCarBucketGroup.SetActive(false);

        static void OpenOffers() => Send(new TriggerOpenPopup(HaulCarSlotsIAPView.PageName));
    }

    void BuildCapacity(SceneObject signs)
    {
        var text = signs.AddAmountPill("pickup", "", SignWidth);
        var pill = text.Object.Parent!.SetSize(SignWidth, 46);
        var icon = pill.Find("picture")!;

        // Adds a small sign below the car's icon, which shows how many of the slots are on the trailer. Beside the total, which already includes them, this
        // number would look like free slots.
        bucketCapacityIcon = icon.AddChild("bucket").PinAt(Anchor.Bottom, size: new(40, 20), offset: new(0, -10));
        bucketCapacityIcon.AddBackground(Theme.Pill);
        carCapacityValueTextWithBucket = bucketCapacityIcon.AddText("", Theme.TextOnGlass with { FontSize = 14, Wraps = false });
        carCapacityValueTextWithBucket.FillParent();
        carPicture = icon.Get<Image>()!;
        capacityHaulCar = pill.Add<HaulCarCapacityStoredComponent>(component =>
        {
            component.updatableValue = AddUpdatableValue(text);
            component.updatableValue.fullFeedback = AddShakeAnimation(pill);
            component.iconPosition = icon;
        });
    }

    /// <summary>Adds a caption above a sign.</summary>
    static void AddCaption(SceneObject sign, string key) =>
        sign.AddText(new LocalizedText(TextTables.Haul, key), Theme.TextOnPicture with { FontSize = 15 }).Object
            .PinAt(Anchor.Top, size: new(sign.Get<LayoutElement>()!.PreferredWidth, 22), offset: new(0, 24));

    static UpdatableValue AddValueSign(SceneObject row, string icon, float width = 150, float height = 46)
    {
        var text = row.AddAmountPill(icon, "", width);
        text.Object.Parent!.SetSize(width, height);
        return AddUpdatableValue(text);
    }

    static UpdatableValue AddUpdatableValue(Text text) => text.Object.Add<UpdatableValue>(value => value.valueText = text);

    /// <summary>Adds an animation that shakes the sign when the car or the storage is full.</summary>
    static TriggerAnimator AddShakeAnimation(SceneObject sign)
    {
        var animator = sign.Add<Animator>()
            .AddState(new("rest"))
            .AddState(new("full", 0.45f)
            {
                ShowAtProgress = progress => sign.LocalScale = new(1 + 0.18f * MathF.Sin(progress * MathF.PI * 4) * (1 - progress)),
                NextStateName = "rest",
            })
            .AddTransition("rest", "full", static self => self.HasTrigger("full"));
        return sign.Add<TriggerAnimator>(self =>
        {
            self.animator = animator;
            self.triggerAnimationName = "full";
        });
    }

    /// <summary>
    /// Adds a tick to one corner of an item's cell, and a button for the item's details to another. The tick is only visible while the item is on the car.
    /// </summary>
    static void AddCellCorners(ItemCell cell)
    {
        cell.checkImageFeedback = cell.Object.AddChild("loaded").PinAt(Anchor.BottomRight, size: new(30), offset: new(7, -13));
        cell.checkImageFeedback.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 3 });
        cell.checkImageFeedback.AddIcon("check", 18).PinAt(Anchor.Centre, size: new(18));
        cell.useSelectImageFeedback = true;
        var details = cell.Object.Add<DispatchItemInfoRequest>(request => request.itemCell = cell);
        cell.Object.AddDetailsButton(details.TriggerItemInfo, new(7));
    }

    void BuildList(SceneObject window, Action onLeave)
    {
        var panel = window.AddPanel("", body =>
        {
            body.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
            body.Get<ColumnLayout>()!.Padding = new Insets(Theme.SpacingL, Theme.SpacingS, Theme.SpacingL, Theme.SpacingM);
            itemListArea = body.AddSunkenPanel(height: GetRowsHeight(Rows) + Theme.SpacingS);
            itemListArea.Get<LayoutElement>()!.FlexibleHeight = 1;
            itemsScrollRect = itemListArea.AddScrollView(content => itemsGroup = content.AddGrid(ItemCardFactory.SmallCardSize, Columns, Theme.SpacingS),
                padding: new Insets(Theme.SpacingXS + 2));
            itemsScrollRect.FillParent(2);
            body.AddRow(row =>
            {
                row.AddColumn(column =>
                {
                    column.AddText(new LocalizedText(TextTables.Haul, "stays_behind"), Theme.Label with { Wraps = false });
                    leftBehindItemsValue = AddValueSign(column, "sc", height: 38);
                }, 2, name: "left").SetSize(grow: 1);
                row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Haul, "drive_home"), onLeave, 270, name: "leave").PressOnEnterKey();
            }, Theme.SpacingM, name: "foot").CentreChildren();
        }, ListWidth, ListHeight);
        panel.Find("title")!.Get<Text>()!.Localize(new(TextTables.Haul, "haul_title"));
        panel.PinAt(Anchor.Right, size: new(ListWidth, ListHeight), offset: new(-Theme.SpacingL, 0));

        // the panel is as high as the window, so that a larger window shows more of the list
        panel.Rect!.AnchorMin = new(1, 0);
        panel.Rect.AnchorMax = Vector2.One;
        panel.Rect.SizeDelta = new(ListWidth, -2 * Theme.SpacingL);
        var stored = panel.Find("head")!.AddAmountPill("inventory", "", 150);
        var sign = stored.Object.Parent!.PinAt(Anchor.Right, size: new(150, 38), offset: new(-Theme.SpacingL, 0));
        itemValue = AddUpdatableValue(stored);
        itemValue.fullFeedback = AddShakeAnimation(sign);
        itemListPanel = panel;
    }

    static float GetRowsHeight(int rows) => rows * (ItemCardFactory.SmallCardSize.Y + Theme.SpacingS);

    /// <summary>Makes the panel smaller if the player has won only a few items.</summary>
    void FitListHeight(int itemCount)
    {
        var rows = (itemCount + Columns - 1) / Columns;
        if (rows >= Rows)
            return;

        itemListArea.SetSize(height: GetRowsHeight(rows) + Theme.SpacingS);
        itemListPanel.PinAt(Anchor.Right, size: new(ListWidth, ListHeight - GetRowsHeight(Rows - rows)), offset: new(-Theme.SpacingL, 0));
    }
}
