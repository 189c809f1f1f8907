namespace Vantor;

/// <summary>Brings the player to the city's page when the city appears, and goes on with what the page of a building has left behind when it closes.</summary>
public class CityBuildingStarterPage : Component
{
    readonly Listeners listeners = new();
    bool hasStarted;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <summary>A building wants to show its new level first.</summary>
    static bool HasToWait => Containers.Get<RuntimeUpgradingBuildingScriptable>().Data is { buildingSaveData: not null, forceUpgrade: true };

    protected override void OnCreated() => listeners.Add<TriggerActionBeforeCloseBuildingMenu>(static _ => DoActionBeforeCloseBuildingMenu());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted()
    {
        // by now all pages hear where the player goes
        hasStarted = true;
        CheckPage();
    }

    protected override void OnEnabled()
    {
        if (hasStarted)
            ComeBack().Forget();
    }

    /// <summary>The city was switched on again, one part after another: its pages hear nothing before they are there.</summary>
    async Task ComeBack()
    {
        await Wait.NextFrame();
        if (IsActiveAndEnabled)
            CheckPage();
    }

    static void CheckPage()
    {
        if (HasToWait)
            City.ResetActionBeforeCloseBuildingMenu();
        else
            HelperCity.GoToCityPage();
    }

    public static void DoActionBeforeCloseBuildingMenu()
    {
        if (City.currentActionBeforeClose is not { } action)
            return;
        City.ResetActionBeforeCloseBuildingMenu();
        HelperCity.DoActionBeforeCloseBuildingMenu(action);
    }
}
