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

        // in the city, also hide the page below the popup
        var isInCity = HelperCity.IsOnCityBuilding();
        if (isInCity)
            Send(new TriggerChangePage(CityPages.EmptyPage));
        RunAfterPopupHasDisappeared(action).Forget();
    }

    static async Task RunAfterPopupHasDisappeared(Action action)
    {
        await HelperCity.WaitForRadialMenu();
        action();
    }

    /// <summary>Adds a grid for the rows. Hidden rows leave no gap.</summary>
    /// <param name="height">The height of each row.</param>
    static SceneObject AddRowGrid(SceneObject parent, int columns, float width, string name, float height = RowHeight, float spacing = Theme.SpacingXS)
    {
        var rowWidth = (width - (columns - 1) * spacing) / columns;
        return parent.AddGrid(new Vector2(rowWidth, height), columns, spacing, name: name);
    }

    /// <summary>Adds a row that is hidden until it is filled.</summary>
    static SceneObject AddEmptyRow(SceneObject rows, string name, bool hasGround = true)
    {
        var row = rows.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingS, 0), name: name);
        row.CentreChildrenVertically();
        if (hasGround)
            row.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        row.SetActive(false);
        return row;
    }

    /// <summary>Adds a row for each currency in which a building can have a price.</summary>
    /// <param name="hasGoButtons">Whether each row has a button that leads to the building where the player earns the currency.</param>
    public static CostBuildingView[] AddCostRows(this SceneObject parent, float width, int columns = 2, bool hasGoButtons = true, float height = RowHeight)
    {
        var grid = AddRowGrid(parent, columns, width, "costs", height);
        return [.. costCurrencies.Select(currency => AddCostRow(grid, currency, hasGoButtons))];
    }

    /// <summary>Adds a row for the costs in one currency. A text below the amount says where the player can get more of it.</summary>
    static CostBuildingView AddCostRow(SceneObject grid, CurrencyType currency, bool hasGoButton)
    {
        var row = AddEmptyRow(grid, currency.ToString());
        row.AddIcon(currency.ToString().ToLowerInvariant(), IconSize);

        var texts = row.AddColumn(spacing: 0, name: "amount").SetSize(grow: 1);
        var costText = texts.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left, Wraps = false });
        costText.Object.SetSize(height: 20);
        var currencySourceText = texts.AddEmptyText(Theme.Label with { FontSize = 12, MinFontSize = 9, Align = TextAlign.Left, Wraps = false });
        currencySourceText.Object.SetSize(height: 13);

        // a check mark if the player has enough of this currency, and a warning otherwise
        var statusIcon = row.AddIcon("check_circle", 22);
        var goButton = hasGoButton ? AddGoButton(row) : null;
        return row.Add<CostBuildingView>(view =>
        {
            view.currencyType = currency;
            view.costText = costText;
            view.currencySourceText = currencySourceText;
            view.goButton = goButton;
            view.hasCurrencyColor = Theme.DarkBrown;
            view.notHasCurrencyColor = Theme.Red;
            view.hasCostImageIcon = statusIcon;
            view.hasCurrencyIcon = Icons.Get("check_circle");
            view.notHasCurrencyIcon = Icons.Get("error");
            goButton?.Clicked.Add(view.GoToBuilding);
        });
    }

    /// <summary>Adds rows for all requirements that buildings can have: the player's level and net worth, and the levels of other buildings.</summary>
    public static RequirementBuildingView[] AddRequirementRows(this SceneObject parent, float width, int columns = 2, float height = RowHeight)
    {
        var grid = AddRowGrid(parent, columns, width, "requirements", height);
        return
        [
            AddRequirementRow(grid, RequirementsType.LEVEL),
            AddRequirementRow(grid, RequirementsType.LEVEL_NETWORTH),
            AddRequirementRow(grid, RequirementsType.NET_WORTH),
            .. FindRequiredBuildings().Select(buildingPath => AddRowForRequiredBuilding(grid, buildingPath)),
        ];
    }

    static RequirementBuildingView AddRowForRequiredBuilding(SceneObject grid, string buildingPath) =>
        AddRequirementRow(grid, RequirementsType.NONE, buildingPath);

    /// <summary>Returns the ids of all buildings that must reach a certain level before another building can be built or upgraded.</summary>
    static IEnumerable<string> FindRequiredBuildings() =>
        GameData.Get<DatabaseBuildingsScriptable>().RecordContainers
            .SelectMany(static path => path.Data.buildingsData)
            .SelectMany(static level => level.requirementsData)
            .Where(static requirement => requirement.requirementType == EnumType.BUILDING_MAJOR_LEVEL)
            .Select(static requirement => requirement.requirementSubType!)
            .Distinct();

    /// <summary>Adds a row for one requirement. If it requires a level of another building, the row has a button that leads there.</summary>
    /// <param name="buildingPath">The id of the building whose level is required; empty if the row is for another requirement.</param>
    static RequirementBuildingView AddRequirementRow(SceneObject grid, RequirementsType type, string buildingPath = "")
    {
        var requiresBuilding = buildingPath.Length > 0;
        var row = AddEmptyRow(grid, name: requiresBuilding ? buildingPath : type.ToString());

        // the icon of a required building replaces this one as soon as the row is filled
        var icon = row.AddIcon(type == RequirementsType.LEVEL ? "star" : "net_worth", IconSize);
        var text = AddAmountText(row);

        // a check mark if the player meets the requirement, and a lock otherwise
        var statusIcon = row.AddIcon("check_circle", 22);
        var goButton = AddGoButton(row);
        return row.Add<RequirementBuildingView>(view =>
        {
            view.requirementType = type;
            view.requirementTypeString = buildingPath;
            view.requirementText = text;
            view.requirementImage = icon;
            view.goButton = goButton;
            view.hasRequirementColor = Theme.DarkBrown;
            view.notHasRequirementColor = Theme.Red;
            view.hasRequirementImageIcon = statusIcon;
            view.hasCurrencyIcon = Icons.Get("check_circle");
            view.notHasCurrencyIcon = Icons.Get("lock");
            goButton.Clicked.Add(view.OnClickGoRequirement);
        });
    }

    /// <summary>Adds a row for each type of benefit. Net worth (NW) has two: one for the building itself, and one for the exhibits in it.</summary>
    /// <param name="hasGrid">Whether each benefit has its own background.</param>
    public static BenefitBuildingView[] AddBenefitRows(this SceneObject parent, float width, int columns = 1, bool hasGrid = true, float height = RowHeight)
    {
        // leave less space between low rows, so that they look like lines of text
        var spacing = height < RowHeight ? 4 : Theme.SpacingXS;
        var grid = AddRowGrid(parent, columns, width, "benefits", height, spacing);

        var types = Enum.GetValues<BenefitType>().Where(static type => type != BenefitType.NONE);
        BenefitBuildingView[] rows =
        [
            .. types.Select(type => AddBenefitRow(grid, type, isForExhibits: false)),
            AddBenefitRow(grid, BenefitType.NW, isForExhibits: true),
        ];
        grid.Add<BenefitsVerticalContent>(content =>
        {
            content.benefitBuildingViews = rows;
            content.hasGrid = hasGrid;
        });
        return rows;
    }

    /// <summary>Adds a row for one benefit. It shows the benefit's name, its value, and how much an upgrade adds to it.</summary>
    static BenefitBuildingView AddBenefitRow(SceneObject grid, BenefitType type, bool isForExhibits)
    {
        var row = AddEmptyRow(grid, isForExhibits ? "exhibits" : type.ToString(), hasGround: false);
        var background = row.AddChild("ground").FillParent();
        background.AddBackground(Theme.SunkenArea);

        var name = row.AddEmptyText(Theme.Label with { Wraps = false });
        name.Object.SetSize(grow: 1);
        var value = row.AddEmptyText(Theme.CardName with { FontSize = 18, Wraps = false });
        var enlargement = value.Object.Add<ScaleTransition>(static scale => scale.scaleRefs = [Vector3.One, new Vector3(1.25f)]);
        enlargement.SetState(false); // the value begins in its usual size

        // the row adds a light green tint to this grey. The result is a dark green, which can be read on the light background
        var increase = row.AddEmptyText(Theme.CardName with { FontSize = 16, Colour = Colour.FromHex("858585"), Wraps = false });
        return row.Add<BenefitBuildingView>(view =>
        {
            view.benefitType = type;
            view.showsExhibitValue = isForExhibits;
            view.benefitNameText = name;
            view.benefitValueText = value;
            view.increasedValueText = increase;
            view.benefitValueFeedbackTransition = enlargement;
            view.gridObjects = [background]; // hidden if the rows don't form a grid
        });
    }

    /// <summary>Shows all benefits that a building has at its current level.</summary>
    public static void ShowBenefits(this BenefitBuildingView[] rows, BuildingSaveData playerBuilding, BuildingData buildingSettings)
    {
        foreach (var benefit in buildingSettings.benefitsData)
        {
            var type = benefit.benefitType;
            var value = buildingSettings.GetBenefitValue(playerBuilding.minorLevel, type);
            ShowInMatchingRow(type, value, FindSpecialBenefitName(buildingSettings.buildingType, type));
        }

        // the settings store the building's own net worth separately
        var netWorth = buildingSettings.networth + playerBuilding.GetNwFromMinorLevels(playerBuilding.minorLevel);
        ShowInMatchingRow(BenefitType.NW, netWorth);

        void ShowInMatchingRow(BenefitType type, float value, string? specialName = null) =>
            Array.ForEach(rows, row => row.FillBenefitView(value, type, extraTextField: specialName));
    }

    /// <summary>
    /// Returns the end of the text key if a benefit has a special name in this type of building, or null for its usual name. For example, the slots of a
    /// gallery are called rooms.
    /// </summary>
    static string? FindSpecialBenefitName(BuildingType building, BenefitType benefit) =>
        GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data.CheckHasExtraFieldBenefits(building, benefit);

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

    /// <summary>Adds a button that leads to another building. It is hidden at first.</summary>
    static Button AddGoButton(SceneObject row)
    {
        var button = row.AddIconButton(ButtonStyle.Navigation, "forward", size: 34, name: "go");
        button.Object.SetActive(false);
        return button;
    }
}
