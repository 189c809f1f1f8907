namespace Vantor.UI;

partial class CityIncomeMenu
{
    const float ListHeight = 392, ButtonHeight = 68;

    UIPage page = null!;
    Text hint = null!, nextCoins = null!;
    SceneObject waysToCollect = null!, waiting = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("incomes").Filling();
        return home.Add<CityIncomeMenu>(menu =>
        {
            menu.page = home.ListPage(CityPanels.CityText("incomes"), menu.Content);
            menu.page.onEnterPage.Add(menu.OnEnterPage);
        }).page;
    }

    void Content(SceneObject body)
    {
        scrollView = body.Cells<CityIncomeScrollView>(ListHeight, static list =>
        {
            list.cellSize = CityIncomeCell.Height;
            list.spacing = Theme.Space;
        });
        hint = scrollView.Object.BuildHint(CharacterType.NED);
        hint.Localized(CityPanels.CityText("incomes_hint"));
        waysToCollect = body.Row(row =>
        {
            row.Get<RowGroup>()!.Spreads = true;
            incomeTooltips =
            [
                Way(row, column => normalButton = column.ActionButton(Style.Buy, "", CollectAllNormal, height: ButtonHeight, name: "collect all").OnEnter()),
                Way(row, column =>
                {
                    hcButton = column.CostButton("", name: "collect for gems");
                    hcButton.Object.Sized(height: ButtonHeight);
                }),
                Way(row, column =>
                {
                    adButton = column.AdButton("", AD_LOCATION);
                    adButton.Object.Sized(height: ButtonHeight);
                }),
            ];
        }, Theme.Wide, name: "ways to collect all");
        waiting = body.Child("waiting").Sized(height: IncomeTooltip.Height + ButtonHeight);
        var pill = waiting.Child("pill").Pinned(new(0.5f), new(460, Theme.ButtonHeight));
        pill.Painted(Theme.Pill);
        nextCoins = pill.Text("", Theme.OnGlass with { Size = 20 });
        nextCoins.Object.Filling(Theme.Room);
    }

    static IncomeTooltip Way(SceneObject row, Action<SceneObject> button)
    {
        IncomeTooltip tip = null!;
        row.Column(column =>
        {
            tip = IncomeTooltip.Build(column);
            button(column);
        }, 0).Sized(grow: 1);
        return tip;
    }
}
