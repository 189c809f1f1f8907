using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>A scrollable list with ten thousand players.</summary>
sealed class UiKitPlayerListSample : CustomFancyScrollRect<int>
{
    const float RowHeight = 52;

    static readonly string[] placeNames = ["Riverside", "Harbor", "Maple", "Old Town", "Sunset", "Hilltop", "Orchard"];
    static readonly string[] peopleNames = ["Pickers", "Traders", "Finders", "Keepers", "Collectors"];

    static readonly PooledTemplate<ReusableCell<int, ScrollListSharedData>> rowTemplate = new("row", static parent =>
    {
        var body = parent.AddChild("row");
        body.Rect!.SizeDelta = new(parent.Rect!.Width - Theme.SpacingXS, RowHeight - 6);
        body.Add<CachedUiLayer>();
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.DropdownOption);
        var rank = body.AddEmptyText(Theme.Number with { FontSize = 18, Align = TextAlign.Centre });
        rank.PinAt(Anchor.Left, size: new(76, 30));
        var name = body.AddEmptyText(Theme.CardName with { FontSize = 17, Align = TextAlign.Left, Wraps = false });
        name.FillParent();
        name.Rect.OffsetMin = new(84, 0);
        name.Rect.OffsetMax = new(-130, 0);
        var worth = body.AddEmptyText(Theme.Number with { FontSize = 17, Align = TextAlign.Right });
        worth.PinAt(Anchor.Right, size: new(130, 30), offset: new(-Theme.SpacingXS, 0));
        return body.Add<Row>(created =>
        {
            created.rank = rank;
            created.name = name;
            created.worth = worth;
        });
    });

    protected override PooledTemplate<ReusableCell<int, ScrollListSharedData>> CellPrefab => rowTemplate;

    protected override float CellSize => RowHeight;

    protected override void OnStarted() => UpdateContents([.. Enumerable.Range(1, 10_000)]);

    sealed class Row : FancyScrollRectCell<int, ScrollListSharedData>
    {
        public Text rank = null!, name = null!, worth = null!;

        public override void UpdateContent(int place)
        {
            rank.Content = HelperConvertAndFormat.FormatNumber(place);
            name.Content = $"{placeNames[place % placeNames.Length]} {peopleNames[place % peopleNames.Length]}";
            worth.Content = HelperConvertAndFormat.FormatNumberWithIcon(90_000_000 / (place + 8), EnumIcons.NET_WORTH);
        }
    }
}

/// <summary>A scrollable grid with ten thousand items.</summary>
sealed class UiKitItemGridSample : FancyGridView<int>
{
    static readonly (string Model, string Name)[] sampleItems =
    [
        ("teddy_bear", "bear"), ("brass_gramophone", "gramophone"), ("royal_crown", "crown"), ("table_radio", "radio"), ("pocket_watch", "watch"),
        ("knight_helmet", "helmet"), ("toy_train", "train"), ("jade_frog", "frog"),
        ("concert_violin", "violin"), ("snow_globe", "globe"), ("old_typewriter", "typewriter"),
    ];

    static readonly BoxStyle[] rarityStyles =
    [
        .. new[] { Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY }
            .Select(static rarity => Theme.Card with { EdgeColour = HelperConvertAndFormat.GetRarityColor(rarity) }),
    ];

    static readonly PooledTemplate<ReusableCell<int, FancyGridContext>> cardTemplate = new("card", static parent =>
    {
        var body = parent.AddCard(Theme.NeutralEdge, new(96, 112));
        body.Add<CachedUiLayer>();
        var picture = body.AddEmptyPicture(70);
        picture.PinAt(Anchor.Top, size: new(70), offset: new(0, -6));
        var name = body.AddEmptyText(Theme.CardName);
        name.PinAt(Anchor.Bottom, size: new(88, 22), offset: new(0, 10));
        return body.Add<Card>(created =>
        {
            created.picture = picture;
            created.name = name;
            created.edge = body.Get<BoxGraphic>()!;
        });
    });

    protected override void SetupCellTemplate() => Setup<Group>(cardTemplate);

    protected override void OnStarted() => UpdateContents((IReadOnlyList<int>)[.. Enumerable.Range(0, 10_000)]);

    sealed class Group : DefaultCellGroup;

    sealed class Card : FancyGridViewCell<int, FancyGridContext>
    {
        public Image picture = null!;
        public Text name = null!;
        public BoxGraphic edge = null!;

        public override void UpdateContent(int item)
        {
            var find = sampleItems[item % sampleItems.Length];
            picture.Picture = Icons.GetModelPicture(find.Model);
            name.Content = GetUiKitText(find.Name);
            edge.Style = rarityStyles[item * 7 % rarityStyles.Length];
        }
    }
}

/// <summary>A carousel that repeats a few items endlessly.</summary>
sealed class UiKitCarouselSample : ObjectsScroll<string, UiKitCarouselSample.Cell, ContextBase>
{
    static readonly PooledTemplate<Cell> cellTemplate = new("card", static parent =>
    {
        var body = parent.AddCard(Theme.NeutralEdge, new(116, 132));
        body.Rect!.PlaceAtAnchor(new(0.5f), new(116, 132));
        body.Add<CachedUiLayer>();
        var picture = body.AddEmptyPicture(104);
        picture.PinAt(Anchor.Centre, size: new(104), offset: new(0, 2));
        return body.Add<Cell>(created => created.picture = picture);
    });

    public static void AddCarousel(SceneObject panel) => panel.AddRow(static row =>
    {
        var layout = row.Get<RowLayout>()!;
        layout.StretchesChildrenOnCrossAxis = false;
        layout.Alignment = new(0, 0.5f);
        UiKitCarouselSample carousel = null!;
        row.AddIconButton(ButtonStyle.Navigation, "back", () => carousel.Previous(), name: "previous");
        var view = row.AddChild("carousel").SetSize(404, 148);
        view.Add<ClipMask>();
        carousel = view.Add<UiKitCarouselSample>(created =>
        {
            created.container = view.AddChild("cells").PinAt(Anchor.Centre, size: default);
            created.cellPrefab = cellTemplate;
            created.spacing = 136;
            created.movementType = MovementType.Lerp;
            created.speed = 9;
        });
        carousel.UpdateItems(["red_roadster", "island_sailboat", "toy_train", "camper_van"]).Forget();
        row.AddIconButton(ButtonStyle.Navigation, "forward", () => carousel.Next(), name: "next");
    });

    internal sealed class Cell : ObjectScrollCell<string, Cell, ContextBase>
    {
        public Image picture = null!;

        public override Task FillCell(string item)
        {
            picture.Picture = Icons.GetModelPicture(item);
            return Task.CompletedTask;
        }
    }
}
