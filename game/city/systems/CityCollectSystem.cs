using Engine;
using Oskel.Events;
using Vantor.Events;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>Collects the income of buildings: shown at once, then confirmed or taken back.</summary>
public sealed class CityCollectSystem : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerCollectBuilding>(collect => CollectBuilding(collect).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    static async Task CollectBuilding(TriggerCollectBuilding collect)
    {
        var view = collect.selectedBuildingView;
        view.DoPreCollectBuilding();
        Containers.Get<RuntimeCityReferencesScriptable>().Data.ResetSelectedBuilding(null, editCityStatus: true);
        if (!await (view is SquareStatueBuildingView square ? AskForSquare(square, collect.selectedBuildingId) : Ask(view, collect.selectedBuildingId)))
            view.SetResponseFailCollectBuilding();
        EventManager.Instance.DispatchEvent(new OnPostCollectBuilding());
    }

    static PlayerCityData City => Containers.Get<RuntimePlayerCityScriptable>().Data;

    static async Task<bool> Ask(BuildingView view, string playerBuildingId)
    {
        if (await City.RequestPostCollectBuilding(playerBuildingId) is not { isSuccess: true, Result.buildingData: { } record })
            return false;
        view.SetResponseCollectBuilding(record, applyTemporary: true);
        return true;
    }

    static async Task<bool> AskForSquare(SquareStatueBuildingView view, string playerBuildingId)
    {
        if (await City.RequestPostCollectSquareStatueBuilding(playerBuildingId) is not { isSuccess: true, Result: { statueSquareBuilding: { } square } answer })
            return false;
        view.SetResponseCollectBuilding(square, answer.statueSquareData);
        return true;
    }
}
