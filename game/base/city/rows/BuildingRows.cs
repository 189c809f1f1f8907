namespace Vantor.UI;

/// <summary>Creates rows that show the benefits, costs and requirements of buildings. Each row only shows values of one type and ignores all others.</summary>
public static class BuildingRows
{
    const float RowHeight = 44, RewardHeight = 38, IconSize = 30;

    static readonly CurrencyType[] prices =
    [
        CurrencyType.SC, CurrencyType.HC, CurrencyType.TOOL, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.BRICK, CurrencyType.SLAB, CurrencyType.CEMENT,
    ];

    /// <summary>
    /// Whether the rows may have buttons that lead to other buildings. False on the page after an auction, which the player must finish first.
    /// </summary>
    internal static bool CanGoElsewhere => DataContainers.Get<RuntimePagesScriptable>().Data.currentPage != AuctionPages.Haul;

    /// <summary>Closes the popup that contains the row, and then runs an action that takes the player to another place.</summary>
    internal static void CloseAndGo(Action action)
    {
        Send(new TriggerClosePopup());
        if (HelperCity.IsOnCityBuilding())
            Send(new TriggerChangePage(CityPages.Transition));
        GoLater().Forget();

        async Task GoLater()
        {
            await HelperCity.WaitForRadialMenu();
            action();
        }
    }

    /// <summary>Adds a grid for the rows. Hidden rows leave no gap.</summary>
    static SceneObject Rows(SceneObject parent, int columns, float width, string name, float height = RowHeight, float spacing = Theme.SpacingXS) =>
        parent.Grid(new Vector2((width - (columns - 1) * spacing) / columns, height), columns, spacing, name: name);

    static SceneObject Row(SceneObject rows, string name, bool hasGround = true)
    {
        var row = rows.Row(null, Theme.SpacingXS, new Insets(Theme.SpacingS, 0), name);
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Get<RowLayout>()!.Alignment = new(0, 0.5f);
        if (hasGround)
            row.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        row.SetActive(false);
        return row;
    }

    public static CostBuildingView[] CostRows(this SceneObject parent, float width, int columns = 2, bool hasGoButtons = true, float height = RowHeight)
    {
        var grid = Rows(parent, columns, width, "costs", height);
        return [.. prices.Select(currency =>
        {
            var row = Row(grid, currency.ToString());
            row.Icon(currency.ToString().ToLowerInvariant(), IconSize);
            var amount = row.Column(null, 0, name: "amount").SetSize(grow: 1);
            var text = amount.Text("", Theme.CardName with { Size = 18, Align = TextAlign.Left, Wraps = false });
            text.Object.SetSize(height: 20);
            var source = amount.Text("", Theme.Label with { Size = 12, MinSize = 9, Align = TextAlign.Left, Wraps = false });
            source.Object.SetSize(height: 13);
            var (mark, go) = (row.Icon("check_circle", 22), hasGoButtons ? Go(row) : null);
            return row.Add<CostBuildingView>(view =>
            {
                view.currencyType = currency;
                view.costText = text;
                view.sourceText = source;
                view.hasCostImageIcon = mark;
                view.goButton = go;
                view.hasCurrencyColor = Theme.Ink;
                view.notHasCurrencyColor = Theme.Red;
                view.hasCurrencyIcon = Icons.Get("check_circle");
                view.notHasCurrencyIcon = Icons.Get("error");
                go?.Clicked.Add(view.GoToBuilding);
            });
        })];
    }

    /// <summary>Adds rows for all requirements that buildings can have: the player's level and net worth, and the levels of other buildings.</summary>
    public static RequirementBuildingView[] RequirementRows(this SceneObject parent, float width, int columns = 2, float height = RowHeight)
    {
        var grid = Rows(parent, columns, width, "requirements", height);
        var buildings = DataContainers.Get<DatabaseBuildingsScriptable>().Containers
            .SelectMany(static path => path.Data.buildingsData).SelectMany(static level => level.requirementsData)
            .Where(static requirement => requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL)
            .Select(static requirement => requirement.requirementSubType!).Distinct();
        return
        [
            .. ((RequirementsType[])[RequirementsType.LEVEL, RequirementsType.LEVEL_NETWORTH, RequirementsType.NET_WORTH])
                .Select(type => Requirement(grid, type, "")),
            .. buildings.Select(path => Requirement(grid, RequirementsType.NONE, path)),
        ];
    }

    static RequirementBuildingView Requirement(SceneObject grid, RequirementsType type, string path)
    {
        var row = Row(grid, path.Length > 0 ? path : type.ToString());
        var picture = row.Icon(type == RequirementsType.LEVEL ? "star" : "net_worth", IconSize);
        var text = Amount(row);
        var (mark, go) = (row.Icon("check_circle", 22), Go(row));
        return row.Add<RequirementBuildingView>(view =>
        {
            view.requirementType = type;
            view.requirementTypeString = path;
            view.requirementText = text;
            view.requirementImage = picture;
            view.hasRequirementImageIcon = mark;
            view.goButton = go;
            view.hasRequirementColor = Theme.Ink;
            view.notHasRequirementColor = Theme.Red;
            view.hasCurrencyIcon = Icons.Get("check_circle");
            view.notHasCurrencyIcon = Icons.Get("lock");
            go.Clicked.Add(view.OnClickGoRequirement);
        });
    }

    /// <param name="hasGrid">Whether each benefit has its own background.</param>
    public static BenefitBuildingView[] BenefitRows(this SceneObject parent, float width, int columns = 1, bool hasGrid = true, float height = RowHeight)
    {
        // place low rows closer together, because they look like lines of text
        var grid = Rows(parent, columns, width, "benefits", height, height < RowHeight ? 4 : Theme.SpacingXS);
        BenefitBuildingView[] views = [.. Enum.GetValues<BenefitType>().Where(static type => type != BenefitType.NONE)
            .Select(static type => (type, false)).Append((BenefitType.NW, true)).Select(benefit =>
            {
                var (type, isForExhibits) = benefit;
                var row = Row(grid, isForExhibits ? "exhibits" : type.ToString(), hasGround: false);
                var ground = row.Child("ground").FillParent();
                ground.AddBackground(Theme.Well);
                var name = row.Text("", Theme.Label with { Wraps = false });
                name.Object.SetSize(grow: 1);
                var value = row.Text("", Theme.CardName with { Size = 18, Wraps = false });
                var pulse = value.Object.Add<ScaleTransition>(static scale => scale.scaleRefs = [Vector3.One, new Vector3(1.25f)]);
                var increase = row.Text("", Theme.CardName with { Size = 16, Colour = Colour.White, Wraps = false });
                return row.Add<BenefitBuildingView>(view =>
                {
                    view.benefitType = type;
                    view.isForExhibits = isForExhibits;
                    view.benefitNameText = name;
                    view.benefitValueText = value;
                    view.increasedValueText = increase;
                    view.benefitValueFeedbackTransition = pulse;
                    view.gridObjects = [ground];
                });
            })];
        grid.Add<BenefitsVerticalContent>(content =>
        {
            content.benefitBuildingViews = views;
            content.hasGrid = hasGrid;
        });
        return views;
    }

    /// <summary>Shows all benefits that a building has at its current level.</summary>
    public static void ShowBenefits(this BenefitBuildingView[] rows, BuildingSaveData record, BuildingData building)
    {
        var names = DataContainers.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in building.benefitsData)
            Offer(building.GetBenefitValue(record.minorLevel, benefit.benefitType), benefit.benefitType,
                names.CheckHasExtraFieldBenefits(building.buildingType, benefit.benefitType));
        Offer(building.networth + record.GetNwFromMinorLevels(record.minorLevel), BenefitType.NW);

        void Offer(float value, BenefitType type, string? name = null) => Array.ForEach(rows, row => row.FillBenefitView(value, type, name));
    }

    /// <summary>Adds a row that shows how much of one currency the player gets.</summary>
    public static RewardView RewardRow(this SceneObject parent, CurrencyType currency)
    {
        var row = Row(parent, currency.ToString()).SetSize(height: RewardHeight);
        row.Get<RowLayout>()!.Padding = new Insets(Theme.SpacingXS, 0, Theme.SpacingM, 0);
        row.Get<BoxGraphic>()!.Style = Theme.Pill;
        row.Icon(currency.ToString().ToLowerInvariant(), IconSize);
        var text = row.Text("", Theme.TextOnGlass);
        return row.Add<RewardView>(view =>
        {
            view.rewardType = currency;
            view.rewardText = text;
        });
    }

    static Text Amount(SceneObject row)
    {
        var text = row.Text("", Theme.CardName with { Size = 18, Align = TextAlign.Left, Wraps = false });
        text.Object.SetSize(grow: 1);
        return text;
    }

    static Button Go(SceneObject row)
    {
        var go = row.IconButton(ButtonStyle.See, "forward", size: 34, name: "go");
        go.Object.SetActive(false);
        return go;
    }
}
