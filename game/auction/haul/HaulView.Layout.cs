using UI.Items;

namespace Vantor.UI;

partial class HaulView
{
    const int Columns = 4, Rows = 3;
    const float ListWidth = 590, ListHeight = 672, SignWidth = 190;

    Text offerText = null!;
    SceneObject list = null!, listRoom = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("haul").Filling();
        var window = home.Child("window").Filling();
        var controller = home.Add<HaulController>();
        var view = home.Add<HaulView>(view =>
        {
            view.itemCellPrefab = ItemLists.Cell;
            view.BuildCar(window, controller.OfferMoreRoom);
            view.BuildList(window, controller.TryToLeaveHaul);
            view.itemInfoView = ItemFullView.Build(home);
        });
        controller.haulView = view;
        var shown = home.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = window;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.25f;
        });
        shown.SetState(false);
        return home.Add<UIPage>(page =>
        {
            page.transitions = [shown];
            page.onEnterPage.Add(controller.Open);
            page.onEnterPage.Add(view.FillView);
        });
    }

    /// <summary>Builds the signs and buttons around the car: how full it is, what its load is worth, and how to get more slots.</summary>
    void BuildCar(SceneObject window, Action offerMoreRoom)
    {
        var signs = window.Row(null, Theme.Space, name: "signs");
        signs.Pinned(Vector2.Zero, new(620, 54), new(Theme.Wide, Theme.Wide));
        signs.Get<RowGroup>()!.Alignment = new(0, 0.5f);
        BuildCapacity(signs);
        itemsCarNewtworth = Sign(signs, "net_worth");
        Caption(capacityHaulCar.Object, "on_the_car");
        Caption(itemsCarNewtworth.Object.Parent!, "adds_to_worth");
        upgradeButton = signs.ActionButton(Style.Buy, new LocalizedText(Texts.Haul, "more_room"), offerMoreRoom, 170, 46, "upgrade").Object;

        var full = window.Child("full").Pinned(new(0, 1), new(300, 46), new(Theme.Wide, -96));
        full.Add<Shape>(static shape => shape.Style = Theme.Badge);
        fullText = full.Text("", Theme.OnPicture);
        fullText.Object.Filling(Theme.Gap);
        carFullTransition = full.Popping();
        var empty = window.Child("empty").Pinned(new(0, 1), new(300, 46), new(Theme.Wide, -96));
        empty.Add<Shape>(static shape => shape.Style = Theme.Pill);
        empty.Text(new LocalizedText(Texts.Haul, "tap_to_load"), Theme.OnGlass with { Size = 19 }).Object.Filling(Theme.Gap);
        carEmptyTransition = empty.Popping();

        var offers = window.Column(null, Theme.Gap, name: "offers");
        offers.Pinned(new(0, 1), new(230, 120), new(Theme.Wide, -150));
        var offer = offers.ActionButton(Style.Go, new LocalizedText(Texts.Haul, "larger_car"), OpenOffers, 230, 46, "offers");
        (buyCarBucketGroup, offerText) = (offer.Object, offer.textButton!);
        rentCarBucketGroup = offers.Child("rented").Sized(230, 46);
        rentCarBucketGroup.Add<Shape>(static shape => shape.Style = Theme.Pill);
        rentCarBucketContentButton = rentCarBucketGroup.Add<Button>(static button => button.Clicked.Add(OpenOffers));
        textRentCarBucketDuration = rentCarBucketGroup.Text("", Theme.OnGlass with { Size = 15 });
        textRentCarBucketDuration.Object.Filling(Theme.Gap);
        timerRentCarBucketDurationPerTime = rentCarBucketGroup.Timer(onGlass: true);
        objTimerRentCarBucketDurationPerTime = timerRentCarBucketDurationPerTime.Object.Pinned(new(0.5f), new(150, 34));
        rentCarBucketButton = rentCarBucketGroup.Icon("plus", 18).Object.Pinned(new(1, 0.5f), new(18), new(-12, 0));
        rentCarBucketGroup.SetActive(false);

        static void OpenOffers() => Send(new TriggerOpenPopup(HaulCarSlotsIAPView.PageName));
    }

    void BuildCapacity(SceneObject signs)
    {
        var text = signs.Pill("pickup", "", SignWidth);
        var pill = text.Object.Parent!.Sized(SignWidth, 46);
        var icon = pill.Find("picture")!;
        // shown below the icon: beside the total, which already includes them, the extra slots would look like free ones
        bucketCapacityIcon = icon.Child("bucket").Pinned(new(0.5f, 0), new(40, 20), new(0, -10));
        bucketCapacityIcon.Painted(Theme.Pill);
        carCapacityValueTextWithBucket = bucketCapacityIcon.Text("", Theme.OnGlass with { Size = 14, Wraps = false });
        carCapacityValueTextWithBucket.Object.Filling();
        carPicture = icon.Get<Image>()!;
        capacityHaulCar = pill.Add<HaulCarCapacityStoredComponent>(one =>
        {
            one.updatableValue = Counting(text);
            one.updatableValue.fullFeedback = Shaking(pill);
            one.iconPosition = icon;
        });
    }

    /// <summary>Adds a caption above a sign.</summary>
    static void Caption(SceneObject sign, string key) =>
        sign.Text(new LocalizedText(Texts.Haul, key), Theme.OnPicture with { Size = 15 }).Object.Pinned(new(0.5f, 1), new(sign.Get<LayoutElement>()!.Width, 22), new(0, 24));

    static UpdatableValue Sign(SceneObject row, string icon, float width = 150, float height = 46)
    {
        var text = row.Pill(icon, "", width);
        text.Object.Parent!.Sized(width, height);
        return Counting(text);
    }

    static UpdatableValue Counting(Text text) => text.Object.Add<UpdatableValue>(value => value.valueText = text);

    /// <summary>Adds an animation that shakes the sign when something is full.</summary>
    static TriggerAnimator Shaking(SceneObject sign)
    {
        var animator = sign.Add<Animator>()
            .Add(new("rest"))
            .Add(new("full", 0.45f) { Show = share => sign.LocalScale = new(1 + 0.18f * MathF.Sin(share * MathF.PI * 4) * (1 - share)), Next = "rest" })
            .Change("rest", "full", static one => one.HasTrigger("full"));
        return sign.Add<TriggerAnimator>(one =>
        {
            one.animator = animator;
            one.triggerAnimationName = "full";
        });
    }

    /// <summary>Adds a tick to one corner of a cell, shown when its item is on the car, and a button for the item's details to another corner.</summary>
    static void DressCorners(ItemCell cell)
    {
        cell.checkImageFeedback = cell.Object.Child("loaded").Pinned(new(1, 0), new(30), new(7, -13));
        cell.checkImageFeedback.Add<Shape>(static shape => shape.Style = Theme.Badge with { Fill = Theme.GreenBelow, Border = 3 });
        cell.checkImageFeedback.Icon("check", 18).Object.Pinned(new(0.5f), new(18));
        cell.useSelectImageFeedback = true;
        var details = cell.Object.Add<DispatchItemInfoRequest>(one => one.itemCell = cell);
        cell.Object.Details(details.TriggerItemInfo, new(7));
    }

    void BuildList(SceneObject window, Action leave)
    {
        var panel = window.Panel("", body =>
        {
            body.Get<ColumnGroup>()!.Spacing = Theme.Space;
            body.Get<ColumnGroup>()!.Padding = new Edges(Theme.Wide, Theme.Space, Theme.Wide, Theme.Room);
            listRoom = body.Well(height: HeightOf(Rows) + Theme.Space);
            listRoom.Get<LayoutElement>()!.FlexibleHeight = 1;
            itemsScrollRect = listRoom.Scroll(content => itemsGroup = content.Grid(ItemCards.CellSize, Columns, Theme.Space), padding: new Edges(Theme.Gap + 2));
            itemsScrollRect.Object.Filling(2);
            body.Row(row =>
            {
                row.Column(column =>
                {
                    column.Text(new LocalizedText(Texts.Haul, "stays_behind"), Theme.Label with { Wraps = false });
                    itemsLeftBehind = Sign(column, "sc", height: 38);
                }, 2, name: "left").Sized(grow: 1);
                row.ActionButton(Style.Go, new LocalizedText(Texts.Haul, "drive_home"), leave, 270, name: "leave").OnEnter();
            }, Theme.Room, name: "foot").Centred();
        }, ListWidth, ListHeight);
        panel.Find("title")!.Get<Text>()!.Localized(new(Texts.Haul, "haul_title"));
        panel.Pinned(new(1, 0.5f), new(ListWidth, ListHeight), new(-Theme.Wide, 0));
        // the panel grows with the window, to show more of the list
        panel.Rect!.AnchorMin = new(1, 0);
        panel.Rect.AnchorMax = Vector2.One;
        panel.Rect.SizeDelta = new(ListWidth, -2 * Theme.Wide);
        var stored = panel.Find("head")!.Pill("inventory", "", 150);
        var sign = stored.Object.Parent!.Pinned(new(1, 0.5f), new(150, 38), new(-Theme.Wide, 0));
        itemValue = Counting(stored);
        itemValue.fullFeedback = Shaking(sign);
        list = panel;
    }

    static float HeightOf(int rows) => rows * (ItemCards.CellSize.Y + Theme.Space);

    /// <summary>Makes the panel smaller if there are only a few items.</summary>
    void FitList(int finds)
    {
        var rows = (finds + Columns - 1) / Columns;
        if (rows >= Rows)
            return;
        listRoom.Sized(height: HeightOf(rows) + Theme.Space);
        list.Pinned(new(1, 0.5f), new(ListWidth, ListHeight - HeightOf(Rows - rows)), new(-Theme.Wide, 0));
    }
}
