namespace Vantor.NetworthViews;

/// <summary>The tab that shows the sources of a player's net worth. The size of the coin heap beside a source shows its share of the total.</summary>
public sealed class ReportNetworthMenu : Component
{
    const float StageWidth = 300, OtherWidth = 1160, OtherHeight = 484, BelowTopBar = -38, PersonHeight = 330, HeapSize = 380, PlateHeight = 104;

    static readonly EarningType[] types = [.. Enum.GetValues<EarningType>().Where(static type => type != EarningType.PlayerHouse)];

    static readonly BoxStyle stage = new() { Fill = Colour.FromHex("9FD8F5"), FillBelow = Colour.FromHex("FBE9BF"), Radius = 16 };

    readonly List<EarningsItemView> earningsViews = [];
    Text playerNetworthText = null!, playerNetworthPositionText = null!, houseText = null!;
    Image networthTier = null!, person = null!;
    static PlayerRankingData? other;

    static MilestonesNetworthConfigData Settings => DataContainers.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static ReportNetworthMenu Build(SceneObject body, bool isOwn)
    {
        var root = body.Child("report").FillParent();
        return root.Add<ReportNetworthMenu>(menu =>
        {
            var row = root.Row(null, Theme.SpacingM, name: "person and sources").FillParent();
            menu.BuildStage(row.Child("stage").SetSize(StageWidth));
            var list = row.Column(null, Theme.SpacingS, name: "sources").SetSize(grow: 1);
            list.Get<ColumnLayout>()!.DistributesSpace = true;
            foreach (var typesInRow in types.Chunk(2))
            {
                // creates a row for two sources; the last source has a row of its own
                var sourceRow = list.Row(null, Theme.SpacingS, name: "line");
                sourceRow.Get<RowLayout>()!.DistributesSpace = true;
                foreach (var _ in typesInRow)
                    menu.earningsViews.Add(EarningsItemView.Build(sourceRow, isOwn));
            }
        });
    }

    void BuildStage(SceneObject panel)
    {
        panel.AddBackground(stage);
        panel.Add<Mask>();
        var glow = panel.Icon("glow", 420);
        glow.Object.PinAt(new(0.5f, 0), new(420), new(0, 120));
        glow.Tint = Theme.GoldLight;
        person = panel.Picture(null, new Vector2(PersonHeight * 0.67f, PersonHeight));
        person.Object.PinAt(new(0.5f, 0), new(PersonHeight * 0.67f, PersonHeight), new(0, PlateHeight + 20));
        panel.Picture(Icons.Portrait("coin_hill"), HeapSize).Object.PinAt(new(0.5f, 0), new(HeapSize), new(0, PlateHeight - 146));
        var plate = panel.Child("plate").PinAt(new(0.5f, 0), new(StageWidth - 2 * Theme.SpacingXS, PlateHeight), new(0, Theme.SpacingXS));
        plate.AddBackground(Theme.Tip);
        networthTier = plate.Picture(null, 72);
        networthTier.Object.PinAt(new(0, 0.5f), new(72), new(Theme.SpacingXS, 0));
        playerNetworthPositionText = plate.Text("", Theme.TextOnGlass with { Size = 17, MinSize = 11, Align = TextAlign.Left });
        playerNetworthPositionText.Object.PinAt(new(0, 1), new(190, 28), new(88, -18));
        playerNetworthText = plate.Text("", Theme.TextOnGlass with { Size = 24, Align = TextAlign.Left });
        playerNetworthText.Object.PinAt(new(0, 0), new(190, 32), new(88, 16));
        var house = panel.Child("house").PinAt(new(0.5f, 1), new(StageWidth - 2 * Theme.SpacingXS, 34), new(0, -Theme.SpacingXS));
        house.AddBackground(Theme.Tip);
        houseText = house.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 11, Wraps = false });
        houseText.Object.FillParent(Theme.SpacingXS);
    }

    public void ShowOwn() => Show(new(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.GetNetworthBreakdown()),
        DataContainers.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex);

    void Show(EarningData earningData, int avatarIndex)
    {
        person.Picture = Icons.Portrait($"player_character{avatarIndex}-full");
        var level = Settings.GetLevelForNetworth(earningData.totalNetWorth);
        playerNetworthText.Content = $"<sprite=5> {earningData.totalNetWorth:N0}";
        playerNetworthPositionText.Content = StringTables.Get(Texts.NetworthLevels, $"networth_level{Math.Max(1, level)}");
        networthTier.Picture = Icons.Portrait(Settings.GetIconForLevel(level));
        // the net worth of the player's house is shown in a text, because the house has no card of its own
        var house = earningData.earnings[EarningType.PlayerHouse];
        houseText.Object.Parent!.SetActive(house > 0);
        houseText.Content = $"{StringTables.Get(Texts.Base, $"{EarningsItemView.KEY_FORMAT}playerhouse")} <sprite=5> {house:N0}";
        foreach (var (view, type) in earningsViews.Zip(types))
            view.Fill(type, earningData.earnings[type], earningData.totalNetWorth);
    }

    // --- report on another player

    public static void OpenOther(PlayerRankingData player)
    {
        other = player;
        Send(new TriggerOpenPopup(NetworthPages.OtherReport));
    }

    public static UIPage BuildOther(SceneObject canvas)
    {
        var root = canvas.Child("report of another").FillParent();
        ReportNetworthMenu menu = null!;
        Text title = null!;
        var page = root.PlainDialog("", panel =>
        {
            menu = Build(panel.Child("room").SetSize(height: OtherHeight), isOwn: false);
            title = panel.Parent!.Find("title")!.Get<Text>()!;
            title.Style = Theme.Title with { ReadsTags = false };
        }, OtherWidth, static () => Send(new TriggerClosePopup())).AsPage(NetworthPages.OtherReport);
        root.Find("panel")!.Rect!.AnchoredPosition = new(0, BelowTopBar);
        page.onEnterPage.Add(() =>
        {
            title.Content = PlayerNameText.GetDisplayName(other?.username ?? "");
            menu.Show(new(other?.networthBreakdown ?? new()), other?.avatarIndex ?? 0);
        });
        return page;
    }
}

/// <summary>A source of net worth, with a button that leads to the place where it can be increased.</summary>
public sealed class EarningsItemView : Component
{
    const float Icon = 84, Heap = 150, MinHeapScale = 0.34f;

    /// <summary>Position of the heap's base in its picture, from 0 (bottom) to 1 (top).</summary>
    const float HeapBase = 0.29f;

    public const string KEY_FORMAT = "earning_type_";

    static readonly Dictionary<EarningType, string> icons = new()
    {
        [EarningType.Gallery] = "gallery",
        [EarningType.Collection] = "collection",
        [EarningType.League] = "division_5",
        [EarningType.Skins] = "player_house",
        [EarningType.Collect] = "statue_square",
        [EarningType.CityBuilding] = "auction",
        [EarningType.Vehicles] = "golden_roadster",
    };

    Image iconImage = null!, heap = null!;
    Text titleText = null!, networthValueText = null!;
    SceneObject goButton = null!;
    EarningType earningType;
    bool isOwn;

    public static EarningsItemView Build(SceneObject row, bool isOwn)
    {
        var card = row.Card(Theme.QuietEdge, new(200, 90), name: "source");
        return card.Add<EarningsItemView>(view =>
        {
            view.isOwn = isOwn;
            view.iconImage = card.Picture(null, Icon);
            view.iconImage.Object.PinAt(new(0, 0.5f), new(Icon), new(Theme.SpacingS, 2));
            view.titleText = card.Text("", Theme.Body with { Weight = FontWeight.Bold, MinSize = 11, Wraps = false });
            view.titleText.Object.PinAt(new(0, 0.5f), new(150, 28), new(Icon + Theme.SpacingL, 16));
            view.networthValueText = card.Text("", Theme.Number with { Size = 20 });
            view.networthValueText.Object.PinAt(new(0, 0.5f), new(150, 28), new(Icon + Theme.SpacingL, -12));
            // all heaps of coins stand on the same line, and grow upwards from there
            view.heap = card.Picture(Icons.Portrait("coin_hill"), Heap);
            view.heap.Object.PinAt(new(1, 0), new(Heap));
            view.heap.Rect.Pivot = new(0.5f, HeapBase);
            view.heap.Rect.AnchoredPosition = new(isOwn ? -136 : -84, Theme.SpacingM);
            view.goButton = card.IconButton(ButtonStyle.Go, "forward", view.GoToNetworthSource, 48, "go").Object
                .PinAt(new(1, 0.5f), new(48), new(-Theme.SpacingS, 2));
        });
    }

    public void Fill(EarningType type, long networth, long total)
    {
        earningType = type;
        iconImage.Picture = Icons.Portrait(icons[type]);
        titleText.Content = StringTables.Get(Texts.Base, KEY_FORMAT + $"{type}".ToLowerInvariant());
        networthValueText.Content = $"{networth:N0}";
        heap.Object.SetActive(networth > 0);
        heap.Object.LocalScale = new(MinHeapScale + (1 - MinHeapScale) * MathF.Sqrt(total == 0 ? 0 : (float)networth / total));
        goButton.SetActive(isOwn && !DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity && GetGoButtonVisibility());
    }

    bool GetGoButtonVisibility() => earningType switch
    {
        EarningType.League => DataContainers.Get<RuntimeLeagueScriptable>().Data.IsOpenTo(DataContainers.Get<RuntimePlayerDataScriptable>().Data),
        EarningType.CityBuilding => HelperCity.HasAnyLot(),
        EarningType.Vehicles => HelperCity.HasAnyParkingSpot(),
        _ => true,
    };

    void GoToNetworthSource()
    {
        Send(new TriggerChangePage(CityPages.Main));
        switch (earningType)
        {
            case EarningType.Gallery: HelperCity.GoToBuilding(BuildingType.GALLERY); break;
            case EarningType.Collection: HelperCity.GoToBuilding(BuildingType.COLLECTION); break;
            case EarningType.Skins: HelperCity.GoToBuilding(BuildingType.PLAYER_HOUSE); break;
            case EarningType.League: Send(new TriggerClickLeagueButton()); break;
            case EarningType.Collect: HelperCity.GoToEmptyOrRandomSquareStatue(false); break;
            case EarningType.CityBuilding: HelperCity.GoToAnyLot(true); break;
            case EarningType.Vehicles: HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE); break;
        }
    }
}
