namespace Vantor;

/// <summary>Button that opens the list of the city's incomes. It is hidden while the city has none.</summary>
public sealed class CityIncomeButtonController : Component
{
    public BaseTransition iconTransition = null!;

    readonly Listeners listeners = new();

    public static void AddIncomesButton(SceneObject column)
    {
        var button = column.AddScreenEdgeButton(icon: "sc", CityPanelFactory.GetCityText("incomes"), static () => CityPages.OpenPage(CityPages.CityIncome));
        // the number of incomes that can be collected
        NotificationWithNumberTriggerComponent.AddToButton<IncomeNotificationTrigger>(button);
        // a "new" mark until the player opens the page for the first time
        NotificationUI.AddToButton(button, key: "seen_incomes", CityPages.CityIncome);

        // this component is on the column, because a component on the hidden button would receive no events
        var buttonFade = BuildingMenuPartFactory.AddCollapsingFade(button.Object);
        column.Add<CityIncomeButtonController>(controller => controller.iconTransition = buttonFade);
    }

    protected override void OnCreated()
    {
        listeners.Add<OnPlayerDataChanged>(_ => UpdateButtonState());
        UpdateButtonState();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButtonState() => iconTransition.DoTween(GameData.PlayerCity.HasIncomeBuildings());
}
