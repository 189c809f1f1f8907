namespace Vantor.UI;

partial class CityIncomeMenu
{
    const float ListHeight = 392, ButtonHeight = 68;

    UIPage page = null!;
    Text hint = null!, nextIncomeText = null!;
    SceneObject collectButtons = null!, nextIncomeRow = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("incomes").FillParent();
        return root.Add<CityIncomeMenu>(menu =>
        {
            menu.page = root.ListPage(CityPanels.CityText("incomes"), menu.Content);
            menu.page.onEnterPage.Add(menu.OnEnterPage);
        }).page;
    }

    void Content(SceneObject body)
    {
        scrollView = body.CellList<CityIncomeScrollView>(ListHeight, static list =>
        {
            list.cellSize = CityIncomeCell.Height;
            list.spacing = Theme.SpacingS;
        });
        hint = scrollView.Object.BuildHint(CharacterType.NED);
        hint.Localized(CityPanels.CityText("incomes_hint"));
        collectButtons = body.Row(row =>
        {
            row.Get<RowLayout>()!.DistributesSpace = true;
            incomeTooltips =
            [
                BuildCollectButton(row, column => normalButton =
                    column.ActionButton(ButtonStyle.Buy, "", CollectAllNormal, height: ButtonHeight, name: "collect all").PressOnEnter()),
                BuildCollectButton(row, column =>
                {
                    hcButton = column.CostButton("", name: "collect for gems");
                    hcButton.Object.SetSize(height: ButtonHeight);
                }),
                BuildCollectButton(row, column =>
                {
                    adButton = column.AdButton("", AD_LOCATION);
                    adButton.Object.SetSize(height: ButtonHeight);
                }),
            ];
        }, Theme.SpacingL, name: "ways to collect all");
        nextIncomeRow = body.Child("waiting").SetSize(height: IncomeTooltip.Height + ButtonHeight);
        var pill = nextIncomeRow.Child("pill").PinAt(new(0.5f), new(460, Theme.ButtonHeight));
        pill.AddBackground(Theme.Pill);
        nextIncomeText = pill.Text("", Theme.TextOnGlass with { Size = 20 });
        nextIncomeText.Object.FillParent(Theme.SpacingM);
    }

    static IncomeTooltip BuildCollectButton(SceneObject row, Action<SceneObject> addButton)
    {
        IncomeTooltip tip = null!;
        row.Column(column =>
        {
            tip = IncomeTooltip.Build(column);
            addButton(column);
        }, 0).SetSize(grow: 1);
        return tip;
    }
}
