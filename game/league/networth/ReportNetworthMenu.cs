namespace Vantor.NetworthViews;

/// <summary>Where somebody's net worth comes from: a heap of coins for each source, as large as its share.</summary>
public sealed class ReportNetworthMenu : Component
{
    static readonly EarningType[] types = [.. Enum.GetValues<EarningType>().Where(static type => type != EarningType.PlayerHouse)];

    readonly List<EarningsItemView> earningsViews = [];
    Text playerNetworthText = null!, playerNetworthPositionText = null!;
    Image networthTier = null!;
    static PlayerRankingData? other;

    static MilestonesNetworthConfigData Settings => Containers.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static ReportNetworthMenu Build(SceneObject body, bool isOwn)
    {
        var home = body.Child("report").Filling();
        return home.Add<ReportNetworthMenu>(menu =>
        {
            var head = home.Child("sum").Pinned(new(0.5f, 1), new(700, 104));
            menu.networthTier = head.Picture(null, 100);
            menu.networthTier.Object.Pinned(new(0, 0.5f), new(100));
            menu.playerNetworthPositionText = head.Text("", Theme.Heading);
            menu.playerNetworthPositionText.Object.Pinned(new(0, 1), new(560, 36), new(118, -12));
            head.Icon("net_worth", 40).Object.Pinned(new(0, 0), new(40), new(116, 10));
            menu.playerNetworthText = head.Text("", Theme.Number with { Size = 30 });
            menu.playerNetworthText.Object.Pinned(new(0, 0), new(400, 42), new(164, 8));
            var list = home.Child("sources");
            (list.Rect!.AnchorMin, list.Rect.AnchorMax, list.Rect.Pivot) = (new(0.5f, 0), new(0.5f, 1), new(0.5f, 1));
            (list.Rect.OffsetMin, list.Rect.OffsetMax) = (new(-EarningsItemView.Width - Theme.Gap, 0), new(EarningsItemView.Width + Theme.Gap, -112));
            var grid = list.Grid(new(EarningsItemView.Width, EarningsItemView.Height), 2, Theme.Space).Filling();
            foreach (var _ in types)
                menu.earningsViews.Add(EarningsItemView.Build(grid, isOwn));
        });
    }

    public void ShowOwn() => Show(new(Containers.Get<RuntimePlayerStatusScriptable>().Data.GetNetworthBreakdown()));

    void Show(EarningData earningData)
    {
        var level = Settings.GetLevelForNetworth(earningData.totalNetWorth);
        playerNetworthText.Content = $"{earningData.totalNetWorth:N0}";
        playerNetworthPositionText.Content = StringTables.Get(Texts.NetworthLevels, $"networth_level{Math.Max(1, level)}");
        networthTier.Picture = Icons.Portrait(Settings.GetIconForLevel(level));
        foreach (var (view, type) in earningsViews.Zip(types))
            view.Fill(type, earningData.earnings[type], earningData.totalNetWorth);
    }

    // --- of somebody else

    public static void OpenOther(PlayerRankingData player)
    {
        other = player;
        Send(new TriggerOpenPopup(NetworthPages.OtherReport));
    }

    public static UIPage BuildOther(SceneObject canvas)
    {
        var home = canvas.Child("report of another").Filling();
        ReportNetworthMenu menu = null!;
        Text title = null!;
        var page = home.PlainDialog("", panel =>
        {
            menu = Build(panel.Child("room").Sized(height: 500), isOwn: false);
            title = panel.Parent!.Find("title")!.Get<Text>()!;
            title.Style = Theme.Title with { ReadsTags = false };
        }, 1080, static () => Send(new TriggerClosePopup())).Page(NetworthPages.OtherReport);
        page.onEnterPage.Add(() =>
        {
            title.Content = other?.username ?? "";
            menu.Show(new(other?.networthBreakdown ?? new()));
        });
        return page;
    }
}

/// <summary>One source of net worth, with the way to where it grows.</summary>
public sealed class EarningsItemView : Component
{
    public const float Width = 500, Height = 90;

    const string KEY_FORMAT = "earning_type_";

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

    public static EarningsItemView Build(SceneObject grid, bool isOwn)
    {
        var card = grid.Card(Theme.QuietEdge, new(Width, Height), name: "source");
        return card.Add<EarningsItemView>(view =>
        {
            view.isOwn = isOwn;
            view.iconImage = card.Picture(null, 74);
            view.iconImage.Object.Pinned(new(0, 0.5f), new(74), new(8, 2));
            view.titleText = card.Text("", Theme.Body with { Weight = FontWeight.Bold, MinSize = 11, Wraps = false });
            view.titleText.Object.Pinned(new(0, 1), new(180, 28), new(92, -14));
            view.networthValueText = card.Text("", Theme.Number with { Size = 20 });
            view.networthValueText.Object.Pinned(new(0, 0), new(180, 28), new(92, 14));
            // it grows from its foot
            view.heap = card.Picture(Icons.Portrait("coin_hill"), 96);
            view.heap.Object.Pinned(new(1, 0), new(96), new(-112, -4));
            view.goButton = card.IconButton(Style.Go, "forward", view.GoToNetworthSource, 54, "go").Object.Pinned(new(1, 0.5f), new(54), new(-Theme.Room, 2));
        });
    }

    public void Fill(EarningType type, long networth, long total)
    {
        earningType = type;
        iconImage.Picture = Icons.Portrait(icons[type]);
        titleText.Content = StringTables.Get(Texts.Base, KEY_FORMAT + $"{type}".ToLowerInvariant());
        networthValueText.Content = $"{networth:N0}";
        heap.Object.SetActive(networth > 0);
        heap.Object.LocalScale = new(0.25f + 0.75f * MathF.Sqrt(total == 0 ? 0 : (float)networth / total));
        goButton.SetActive(isOwn && GetGoButtonVisibility());
    }

    bool GetGoButtonVisibility() => earningType switch
    {
        EarningType.League => Containers.Get<RuntimeLeagueScriptable>().Data is { playerLeague: not null } league && league.CheckLeagueRequirements(Containers.Get<RuntimePlayerDataScriptable>().Data),
        EarningType.CityBuilding => HelperCity.HasAnyLot(),
        _ => true,
    };

    void GoToNetworthSource()
    {
        switch (earningType)
        {
            case EarningType.Gallery: HelperCity.GoToBuilding(BuildingType.GALLERY); break;
            case EarningType.Collection: HelperCity.GoToBuilding(BuildingType.COLLECTION); break;
            case EarningType.Skins: HelperCity.GoToBuilding(BuildingType.PLAYER_HOUSE); break;
            case EarningType.League:
                Send(new TriggerChangePage(CityPages.Main));
                Send(new TriggerClickLeagueButton());
                break;
            case EarningType.Collect:
                Send(new TriggerChangePage(CityPages.Main));
                HelperCity.GoToEmptyOrRandomSquareStatue(false);
                break;
            case EarningType.CityBuilding:
                Send(new TriggerChangePage(CityPages.Main));
                HelperCity.GoToAnyLot(true);
                break;
            case EarningType.Vehicles:
                Send(new TriggerChangePage(CityPages.Main));
                HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE);
                break;
        }
    }
}
