namespace Vantor.UI;

partial class CityIncomeMenu
{
    const float ListHeight = 392, ButtonHeight = 68;

    UIPage page = null!;
    Text hint = null!, nextIncomeText = null!;
    SceneObject collectButtons = null!, nextIncomeRow = null!;
    CanvasGroup collectButtonGroup = null!, nextIncomeGroup = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("incomes").FillParent();
        return root.Add<CityIncomeMenu>(menu => menu.BuildPage(root)).page;
    }

    void BuildPage(SceneObject parent)
    {
        page = parent.AddListPage(CityPanelFactory.GetCityText("incomes"), BuildContent);
        page.onEnterPage.Add(OnEnterPage);
    }

    void BuildContent(SceneObject body)
    {
        scrollView = body.AddCellList<CityIncomeScrollView>(ListHeight, static list =>
        {
            list.cellSize = CityIncomeCell.CellHeight;
            list.spacing = Theme.SpacingS;
        });
        hint = scrollView.Object.AddCharacterHint(CharacterType.NED);
        hint.Localize(CityPanelFactory.GetCityText("incomes_hint"));

        collectButtons = body.AddRow(AddCollectButtons, Theme.SpacingL, name: "collect buttons");
        collectButtonGroup = collectButtons.Add<CanvasGroup>();
        AddNextIncomeRow(body);
    }

    /// <summary>Adds a row that says when the next income is due. It takes the place of the buttons while there is nothing to collect.</summary>
    void AddNextIncomeRow(SceneObject body)
    {
        // as high as the buttons and the amounts above them
        nextIncomeRow = body.AddChild("waiting").SetSize(height: IncomeTooltip.TooltipHeight + ButtonHeight);
        nextIncomeGroup = nextIncomeRow.Add<CanvasGroup>();
        var pill = nextIncomeRow.AddChild("pill").PinAt(Anchor.Centre, size: new(460, Theme.ButtonHeight));
        pill.AddBackground(Theme.Pill);
        nextIncomeText = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 20 });
        nextIncomeText.FillParent(Theme.SpacingM);
    }

    void AddCollectButtons(SceneObject row)
    {
        row.ShareWidthAmongChildren();
        incomeTooltips =
        [
            AddCollectButton(row, AddFreeButton),
            AddCollectButton(row, AddGemsButton),
            AddCollectButton(row, AddAdButton),
        ];
    }

    void AddFreeButton(SceneObject column) =>
        normalButton = column.AddActionButton(ButtonStyle.Primary, "", CollectAllNormal, height: ButtonHeight, name: "collect all").PressOnEnterKey();

    void AddGemsButton(SceneObject column)
    {
        hcButton = column.AddCostButton("", name: "collect for gems");
        hcButton.Object.SetSize(height: ButtonHeight);
    }

    void AddAdButton(SceneObject column)
    {
        adButton = column.AddAdButton("", AD_LOCATION);
        adButton.Object.SetSize(height: ButtonHeight);
    }

    /// <summary>Adds a button below a text that says how much it collects. Returns this text.</summary>
    static IncomeTooltip AddCollectButton(SceneObject row, Action<SceneObject> addButton)
    {
        var column = row.AddColumn(spacing: 0).SetSize(grow: 1);
        var amounts = IncomeTooltip.Build(column);
        addButton(column);
        return amounts;
    }
}
