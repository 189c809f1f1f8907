namespace Vantor.NetworthViews;

/// <summary>The tab that shows the sources of a player's net worth. The size of the coin heap beside a source shows its share of the total.</summary>
public sealed class ReportNetworthMenu : Component
{
    const float PlayerPanelWidth = 300, PlayerHeight = 330, HeapSize = 380, PlateHeight = 104;

    /// <summary>The size of the popup that shows this report for another player. Its middle is a little below the middle of the screen.</summary>
    const float PopupWidth = 1160, PopupContentHeight = 484, PopupY = -38;

    /// <summary>The sources of net worth that have a card. The player's house has only a text.</summary>
    static readonly EarningType[] shownTypes = [.. Enum.GetValues<EarningType>().Where(static type => type != EarningType.PlayerHouse)];

    static readonly BoxStyle playerPanelStyle = new()
    {
        FillColour = Colour.FromHex("9FD8F5"),
        GradientBottomColour = Colour.FromHex("FBE9BF"),
        CornerRadius = 16,
    };

    /// <summary>The player about whom the popup reports.</summary>
    static PlayerRankingData? otherPlayer;

    readonly List<EarningsItemView> earningsViews = [];
    Text playerNetworthText = null!, houseText = null!;

    Text playerNetworthPositionText = null!;
    Image levelPicture = null!, playerImage = null!;

    Text LevelNameText { get => playerNetworthPositionText; set => playerNetworthPositionText = value; }

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    /// <param name="isOwn">True for the report on the player's own net worth, whose cards have buttons to the sources.</param>
    public static ReportNetworthMenu Build(SceneObject body, bool isOwn)
    {
        var root = body.AddChild("report").FillParent();
        return root.Add<ReportNetworthMenu>(menu =>
        {
            var row = root.AddRow(spacing: Theme.SpacingM, name: "person and sources").FillParent();
            menu.BuildPlayerPanel(row.AddChild("stage").SetSize(PlayerPanelWidth));
            menu.BuildSources(row, isOwn);
        });
    }

    /// <summary>Adds the cards of the sources of net worth, two side by side.</summary>
    void BuildSources(SceneObject row, bool isOwn)
    {
        var column = row.AddColumn(spacing: Theme.SpacingS, name: "sources").SetSize(grow: 1);
        column.Get<ColumnLayout>()!.StretchesChildrenOnMainAxis = true;
        foreach (var typesInRow in shownTypes.Chunk(2))
        {
            // the last row has only one card, because the number of types is odd
            var cardRow = column.AddRow(spacing: Theme.SpacingS, name: "line");
            cardRow.ShareWidthAmongChildren();
            for (var count = 0; count < typesInRow.Length; count++)
                earningsViews.Add(EarningsItemView.Build(cardRow, isOwn));
        }
    }

    /// <summary>Builds the panel with the player, who stands behind a hill of coins.</summary>
    void BuildPlayerPanel(SceneObject panel)
    {
        panel.AddBackground(playerPanelStyle);
        panel.Add<ClipMask>();
        AddGlow(panel);

        // the player stands above the plate, which is at the lower edge of the panel
        var playerSize = new Vector2(PlayerHeight * 0.67f, PlayerHeight);
        playerImage = panel.AddEmptyPicture(playerSize);
        playerImage.PinAt(Anchor.Bottom, playerSize, offset: new(0, PlateHeight + 20));

        AddCoinHill(panel);
        BuildNetworthPlate(panel);
        BuildHouseText(panel);
    }

    /// <summary>Adds a hill of coins in front of the player's feet.</summary>
    static void AddCoinHill(SceneObject panel)
    {
        // the mask of the panel hides the lowest part
        const float hiddenHeight = 42;
        var coinHill = panel.AddPicture(Icons.GetModelPicture("coin_hill"), HeapSize);
        coinHill.PinAt(Anchor.Bottom, size: new(HeapSize), offset: new(0, -hiddenHeight));
    }

    /// <summary>Adds a golden light behind the player.</summary>
    static void AddGlow(SceneObject panel)
    {
        const float diameter = 420;
        var glow = panel.AddIcon("glow", diameter);
        glow.PinAt(Anchor.Bottom, size: new(diameter), offset: new(0, 120));
        glow.Tint = Theme.GoldLight;
    }

    /// <summary>Adds the net worth of the player's house at the upper edge of the panel.</summary>
    void BuildHouseText(SceneObject panel)
    {
        var house = panel.AddChild("house").PinAt(Anchor.Top, size: new(PlayerPanelWidth - 2 * Theme.SpacingXS, 34), offset: new(0, -Theme.SpacingXS));
        house.AddBackground(Theme.Tooltip);
        houseText = house.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 11, Wraps = false });
        houseText.FillParent(Theme.SpacingXS);
    }

    /// <summary>Adds the plate with the player's net worth level and total net worth.</summary>
    void BuildNetworthPlate(SceneObject panel)
    {
        var plateSize = new Vector2(PlayerPanelWidth - 2 * Theme.SpacingXS, PlateHeight);
        var plate = panel.AddChild("plate").PinAt(Anchor.Bottom, plateSize, offset: new(0, Theme.SpacingXS));
        plate.AddBackground(Theme.Tooltip);

        const float pictureSize = 72;
        levelPicture = plate.AddEmptyPicture(pictureSize);
        levelPicture.PinAt(Anchor.Left, size: new(pictureSize), offset: new(Theme.SpacingXS, 0));

        // both texts are at the right of the picture: the level's name above, and the total net worth below
        const float textX = pictureSize + 2 * Theme.SpacingXS, textWidth = 190, distanceFromTop = 18, distanceFromBottom = 16;
        LevelNameText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, MinFontSize = 11, Align = TextAlign.Left });
        LevelNameText.PinAt(Anchor.TopLeft, size: new(textWidth, 28), offset: new(textX, -distanceFromTop));
        playerNetworthText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, Align = TextAlign.Left });
        playerNetworthText.PinAt(Anchor.BottomLeft, size: new(textWidth, 32), offset: new(textX, distanceFromBottom));
    }

    public void ShowOwnReport()
    {
        var avatarIndex = GameData.Get<RuntimePlayerInfoScriptable>().Data.avatarIndex;
        ShowReport(new(GameData.PlayerStatus.GetNetworthBreakdown()), avatarIndex);
    }

    void ShowReport(EarningData earningData, int avatarIndex)
    {
        var totalNetworth = earningData.totalNetWorth;
        var level = Settings.GetLevelForNetworth(totalNetworth);
        playerImage.Picture = Icons.GetModelPicture($"player_character{avatarIndex}-full");
        levelPicture.Picture = Icons.GetModelPicture(Settings.GetIconForLevel(level));
        playerNetworthText.Content = FormatNetworth(totalNetworth);

        // level 0 has no name of its own, so the name of level 1 is shown
        var namedLevel = Math.Max(1, level);
        LevelNameText.Content = StringTables.Get(TextTables.NetworthLevels, $"networth_level{namedLevel}");

        // each source of net worth has a card, except the player's house
        ShowHouseNetworth(earningData.earnings[EarningType.PlayerHouse]);
        foreach (var (card, type) in earningsViews.Zip(shownTypes))
            card.Fill(type, earningData.earnings[type], totalNetworth);
    }

    /// <summary>Shows the net worth of the player's house as a text, or hides the text if it is 0.</summary>
    void ShowHouseNetworth(long houseNetworth)
    {
        var title = StringTables.Get(TextTables.Common, $"{EarningsItemView.KEY_FORMAT}playerhouse");
        houseText.Object.Parent!.SetActive(houseNetworth > 0);
        houseText.Content = $"{title} {FormatNetworth(houseNetworth)}";
    }

    static string FormatNetworth(long networth) => $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {networth:N0}";

    // --- report on another player

    public static void OpenPlayerReport(PlayerRankingData player)
    {
        otherPlayer = player;
        Send(new TriggerOpenPopup(NetworthPageNames.OtherPlayersReport));
    }

    /// <summary>Builds the popup with the report on another player. Its title is this player's name.</summary>
    public static UIPage BuildPlayerReportPopup(SceneObject canvas)
    {
        var root = canvas.AddChild("report of another").FillParent();
        ReportNetworthMenu report = null!;
        var dialog = root.AddDialogWithUntranslatedTitle(title: "", AddReport, PopupWidth, static () => Send(new TriggerClosePopup()));

        // the dialog consists of a panel with a title
        var panel = root.Find("panel")!;
        var title = panel.Find("title")!.Get<Text>()!;
        panel.Rect!.AnchoredPosition = new(0, PopupY);

        // shows a player's name as it is, even if it looks like a formatting tag
        title.Style = Theme.Title with { ReadsTags = false };

        var page = dialog.ConvertToPage(NetworthPageNames.OtherPlayersReport);
        page.onEnterPage.Add(ShowOtherPlayer);
        return page;

        void AddReport(SceneObject dialogContent)
        {
            var reportArea = dialogContent.AddChild("report area").SetSize(height: PopupContentHeight);
            report = Build(reportArea, isOwn: false);
        }

        void ShowOtherPlayer()
        {
            var player = otherPlayer ?? new();
            title.Content = PlayerNameText.GetDisplayName(player.username);
            report.ShowReport(new(player.networthBreakdown ?? new()), player.avatarIndex);
        }
    }
}

/// <summary>A source of net worth, with a button that leads to the place where it can be increased.</summary>
public sealed class EarningsItemView : Component
{
    const float IconSize = 84, HeapSize = 150, MinHeapScale = 0.34f;

    /// <summary>Position of the coin heap's lower edge in its picture, from 0 (bottom) to 1 (top).</summary>
    const float HeapBase = 0.29f;

    public const string KEY_FORMAT = "earning_type_";

    static readonly Dictionary<EarningType, string> iconNames = new()
    {
        [EarningType.Gallery] = "gallery",
        [EarningType.Collection] = "collection",
        [EarningType.League] = "division_5",
        [EarningType.Skins] = "player_house",
        [EarningType.Collect] = "statue_square",
        [EarningType.CityBuilding] = "auction",
        [EarningType.Vehicles] = "golden_roadster",
    };

    Image iconImage = null!, heapImage = null!;
    Text titleText = null!, networthValueText = null!;
    SceneObject goButton = null!;
    EarningType earningType;
    bool isOwn;

    public static EarningsItemView Build(SceneObject row, bool isOwn)
    {
        var card = row.AddCard(Theme.NeutralEdge, new(200, 90), name: "source");
        return card.Add<EarningsItemView>(view =>
        {
            view.isOwn = isOwn;
            view.BuildTexts(card);
            view.BuildCoinHeap(card);
            view.goButton = card.AddIconButton(ButtonStyle.Accent, "forward", view.GoToNetworthSource, 48, "go").Object;
            view.goButton.PinAt(Anchor.Right, size: new(48), offset: new(-Theme.SpacingS, 2));
        });
    }

    void BuildTexts(SceneObject card)
    {
        iconImage = card.AddEmptyPicture(IconSize);
        iconImage.PinAt(Anchor.Left, size: new(IconSize), offset: new(Theme.SpacingS, 2));

        // both texts are at the right of the icon: the title above the middle of the card, and the net worth below it
        const float textX = IconSize + Theme.SpacingL;
        var textSize = new Vector2(150, 28);
        titleText = card.AddEmptyText(Theme.Body with { Weight = FontWeight.Bold, MinFontSize = 11, Wraps = false });
        titleText.PinAt(Anchor.Left, textSize, offset: new(textX, 16));
        networthValueText = card.AddEmptyText(Theme.Number with { FontSize = 20 });
        networthValueText.PinAt(Anchor.Left, textSize, offset: new(textX, -12));
    }

    /// <summary>Adds the heap of coins. All heaps stand on the same line, and grow upwards from there.</summary>
    void BuildCoinHeap(SceneObject card)
    {
        heapImage = card.AddPicture(Icons.GetModelPicture("coin_hill"), HeapSize);
        heapImage.PinAt(Anchor.BottomRight, size: new(HeapSize));

        // the heap grows around the middle of its lower edge
        heapImage.Rect.Pivot = new(0.5f, HeapBase);

        // the player's own cards also have a button at the right edge
        const float spaceForButton = 52;
        var distanceFromRight = isOwn ? 84 + spaceForButton : 84;
        heapImage.Rect.AnchoredPosition = new(-distanceFromRight, Theme.SpacingM);
    }

    /// <param name="total">The player's net worth from all sources together.</param>
    public void Fill(EarningType type, long networth, long total)
    {
        earningType = type;
        iconImage.Picture = Icons.GetModelPicture(iconNames[type]);
        titleText.Content = StringTables.Get(TextTables.Common, KEY_FORMAT + $"{type}".ToLowerInvariant());
        networthValueText.Content = $"{networth:N0}";

        ShowCoinHeap(networth, total);

        // the button leads to a place in the player's own city
        var isInOwnCity = !GameData.Player.isVisitingCity;
        var canGoToSource = isOwn && isInOwnCity && GetGoButtonVisibility();
        goButton.SetActive(canGoToSource);
    }

    /// <summary>Shows a heap of coins, whose size depends on this source's share of the total net worth.</summary>
    void ShowCoinHeap(long networth, long total)
    {
        heapImage.Object.SetActive(networth > 0);

        // the square root makes the heap's area grow with the share, and not its height
        var share = total == 0 ? 0 : (float)networth / total;
        var scale = MinHeapScale + (1 - MinHeapScale) * MathF.Sqrt(share);
        heapImage.Object.LocalScale = new(scale);
    }

    /// <summary>Returns whether the player can go to the place where this source of net worth can be increased.</summary>
    bool GetGoButtonVisibility() => earningType switch
    {
        EarningType.League => GameData.League.CanOpenLeague(GameData.Player),
        EarningType.CityBuilding => HelperCity.HasAnyLot(),
        EarningType.Vehicles => HelperCity.HasAnyParkingSpot(),
        _ => true,
    };

    /// <summary>Takes the player to the place where this type of net worth can be earned.</summary>
    void GoToNetworthSource()
    {
        Send(new TriggerChangePage(CityPages.Main));
        switch (earningType)
        {
            case EarningType.Gallery:
                HelperCity.GoToBuilding(BuildingType.GALLERY);
                break;
            case EarningType.Collection:
                HelperCity.GoToBuilding(BuildingType.COLLECTION);
                break;
            case EarningType.Skins:
                HelperCity.GoToBuilding(BuildingType.PLAYER_HOUSE);
                break;
            case EarningType.League:
                Send(new TriggerClickLeagueButton());
                break;
            case EarningType.Collect:
                // net worth from the statues on the squares
                HelperCity.GoToEmptyOrRandomSquareStatue(enterBuildingDirectly: false);
                break;
            case EarningType.CityBuilding:
                HelperCity.GoToAnyLot(moveCamera: true);
                break;
            case EarningType.Vehicles:
                HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.NONE); // for any type of vehicle
                break;
        }
    }
}
