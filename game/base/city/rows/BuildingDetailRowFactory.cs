namespace Vantor.UI;

/// <summary>Creates rows that show the benefits, costs and requirements of buildings. Each row only shows values of one type and ignores all others.</summary>
public static class BuildingDetailRowFactory
{
    const float RowHeight = 44, RewardHeight = 38, IconSize = 30;

    static readonly CurrencyType[] costCurrencies = [CurrencyType.SC, CurrencyType.HC, .. Currencies.Materials];

    /// <summary>
    /// Whether the rows may have buttons that lead to other buildings. False on the page where the player collects the items after an auction and can't leave.
    /// </summary>
    internal static bool CanLeavePage => GameData.Pages.currentPage != AuctionPageNames.Haul;

    /// <summary>Closes the open popup, and then runs an action that takes the player to another building.</summary>
    internal static void ClosePopupAndRun(Action action)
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
    static SceneObject AddRowGrid(SceneObject parent, int columns, float width, string name, float height = RowHeight, float spacing = Theme.SpacingXS) =>
        parent.AddGrid(new Vector2((width - (columns - 1) * spacing) / columns, height), columns, spacing, name: name);

    static SceneObject AddEmptyRow(SceneObject rows, string name, bool hasGround = true)
    {
        var row = rows.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingS, 0), name: name);
        row.CentreChildrenVertically();
        if (hasGround)
            row.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        row.SetActive(false);
        return row;
    }

    public static CostBuildingView[] AddCostRows(this SceneObject parent, float width, int columns = 2, bool hasGoButtons = true, float height = RowHeight)
    {
        var grid = AddRowGrid(parent, columns, width, "costs", height);
        return [.. costCurrencies.Select(currency =>
        {
            var row = AddEmptyRow(grid, currency.ToString());
            row.AddIcon(currency.ToString().ToLowerInvariant(), IconSize);
            var amount = row.AddColumn(spacing: 0, name: "amount").SetSize(grow: 1);
            var text = amount.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left, Wraps = false });
            text.Object.SetSize(height: 20);
            var source = amount.AddEmptyText(Theme.Label with { FontSize = 12, MinFontSize = 9, Align = TextAlign.Left, Wraps = false });
            source.Object.SetSize(height: 13);
            var mark = row.AddIcon("check_circle", 22);
            var go = hasGoButtons ? AddGoButton(row) : null;
            return row.Add<CostBuildingView>(view =>
            {
                view.currencyType = currency;
                view.costText = text;
                view.currencySourceText = source;
                view.hasCostImageIcon = mark;
                view.goButton = go;
                view.hasCurrencyColor = Theme.DarkBrown;
                view.notHasCurrencyColor = Theme.Red;
                view.hasCurrencyIcon = Icons.Get("check_circle");
                view.notHasCurrencyIcon = Icons.Get("error");
                go?.Clicked.Add(view.GoToBuilding);
            });
        })];
    }

    /// <summary>Adds rows for all requirements that buildings can have: the player's level and net worth, and the levels of other buildings.</summary>
    public static RequirementBuildingView[] AddRequirementRows(this SceneObject parent, float width, int columns = 2, float height = RowHeight)
    {
        var grid = AddRowGrid(parent, columns, width, "requirements", height);
        var buildings = GameData.Get<DatabaseBuildingsScriptable>().RecordContainers
            .SelectMany(static path => path.Data.buildingsData).SelectMany(static level => level.requirementsData)
            .Where(static requirement => requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL)
            .Select(static requirement => requirement.requirementSubType!).Distinct();
        return
        [
            .. ((RequirementsType[])[RequirementsType.LEVEL, RequirementsType.LEVEL_NETWORTH, RequirementsType.NET_WORTH])
                .Select(type => AddRequirementRow(grid, type, "")),
            .. buildings.Select(path => AddRequirementRow(grid, RequirementsType.NONE, path)),
        ];
    }

    static RequirementBuildingView AddRequirementRow(SceneObject grid, RequirementsType type, string path)
    {
        var row = AddEmptyRow(grid, path.Length > 0 ? path : type.ToString());
        var picture = row.AddIcon(type == RequirementsType.LEVEL ? "star" : "net_worth", IconSize);
        var text = AddAmountText(row);
        var mark = row.AddIcon("check_circle", 22);
        var go = AddGoButton(row);
        return row.Add<RequirementBuildingView>(view =>
        {
            view.requirementType = type;
            view.requirementTypeString = path;
            view.requirementText = text;
            view.requirementImage = picture;
            view.hasRequirementImageIcon = mark;
            view.goButton = go;
            view.hasRequirementColor = Theme.DarkBrown;
            view.notHasRequirementColor = Theme.Red;
            view.hasCurrencyIcon = Icons.Get("check_circle");
            view.notHasCurrencyIcon = Icons.Get("lock");
            go.Clicked.Add(view.OnClickGoRequirement);
        });
    }

    /// <param name="hasGrid">Whether each benefit has its own background.</param>
    public static BenefitBuildingView[] AddBenefitRows(this SceneObject parent, float width, int columns = 1, bool hasGrid = true, float height = RowHeight)
    {
        // leave less space between low rows, so that they look like lines of text
        var grid = AddRowGrid(parent, columns, width, "benefits", height, height < RowHeight ? 4 : Theme.SpacingXS);
        BenefitBuildingView[] views = [.. Enum.GetValues<BenefitType>().Where(static type => type != BenefitType.NONE)
            .Select(static type => (type, false)).Append((BenefitType.NW, true)).Select(benefit =>
            {
                var (type, isForExhibits) = benefit;
                var row = AddEmptyRow(grid, isForExhibits ? "exhibits" : type.ToString(), hasGround: false);
                var ground = row.AddChild("ground").FillParent();
                ground.AddBackground(Theme.SunkenArea);
                var name = row.AddEmptyText(Theme.Label with { Wraps = false });
                name.Object.SetSize(grow: 1);
                var value = row.AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });
                var pulse = value.Object.Add<ScaleTransition>(static scale => scale.scaleRefs = [Vector3.One, new Vector3(1.25f)]);

                // darkens the text's tint, which is a light green, so that it can be read on the light background
                var increase = row.AddEmptyText(Theme.CardName with { FontSize = 16, Colour = Colour.FromHex("858585"), Wraps = false });
                return row.Add<BenefitBuildingView>(view =>
                {
                    view.benefitType = type;
                    view.showsExhibitValue = isForExhibits;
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
    public static void ShowBenefits(this BenefitBuildingView[] rows, BuildingSaveData playerBuilding, BuildingData buildingSettings)
    {
        var names = GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in buildingSettings.benefitsData)
            Offer(buildingSettings.GetBenefitValue(playerBuilding.minorLevel, benefit.benefitType), benefit.benefitType,
                names.CheckHasExtraFieldBenefits(buildingSettings.buildingType, benefit.benefitType));
        Offer(buildingSettings.networth + playerBuilding.GetNwFromMinorLevels(playerBuilding.minorLevel), BenefitType.NW);

        void Offer(float value, BenefitType type, string? name = null) => Array.ForEach(rows, row => row.FillBenefitView(value, type, name));
    }

    /// <summary>Adds a row that shows how much of one currency the player gets.</summary>
    public static RewardView AddRewardRow(this SceneObject parent, CurrencyType currency)
    {
        var row = AddEmptyRow(parent, currency.ToString()).SetSize(height: RewardHeight);
        row.Get<RowLayout>()!.Padding = new Insets(Theme.SpacingXS, 0, Theme.SpacingM, 0);
        row.Get<BoxGraphic>()!.Style = Theme.Pill;
        row.AddIcon(currency.ToString().ToLowerInvariant(), IconSize);
        var text = row.AddEmptyText(Theme.TextOnGlass);
        return row.Add<RewardView>(view =>
        {
            view.rewardType = currency;
            view.rewardText = text;
        });
    }

    static Text AddAmountText(SceneObject row)
    {
        var text = row.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left, Wraps = false });
        text.Object.SetSize(grow: 1);
        return text;
    }

    static Button AddGoButton(SceneObject row)
    {
        var go = row.AddIconButton(ButtonStyle.Navigation, "forward", size: 34, name: "go");
        go.Object.SetActive(false);
        return go;
    }
}
