namespace Vantor;

/// <summary>
/// Changes a building site as time passes: first a pit, then walls, then the roof. Decorations stay a pit until they are finished. A broken building that is
/// being repaired keeps its model and gets a scaffold.
/// </summary>
public sealed class ConstructionSiteView : Component
{
    // shares of the building time after which the walls and the roof appear
    const double WallsStart = 0.25, RoofStart = 0.7;

    public ModelView model = null!;

    BuildingView? building;
    string? shownStage;

    /// <summary>Returns whether a broken building is being repaired. Houses and decorations are always built from scratch.</summary>
    public static bool IsRepair(BuildingSaveData? building) =>
        building is { cityBuildingStatus: BuildingStatus.BUILDING, buildingType: not (BuildingType.RENT_HOUSE or BuildingType.DECORATION) }
        && ModelLibrary.Content.Exists(building.GetBuildingData()?.addressableId ?? "");

    protected override void OnStarted() => ShowStage();

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            ShowStage();
    }

    void ShowStage()
    {
        building ??= Object.GetInParents<BuildingView>();
        if (building is null)
            return;
        var left = building.GetEndDateTime() is { } end ? (end - GameTimeController.GetServerCurrentTime()).TotalSeconds : 0;
        var done = 1 - left / Math.Max(1, building.GetBuildSecondsToBuild());
        var isRepair = IsRepair(building.buildingSaveData);
        var stage = isRepair
            ? BuildingModelFactory.BrokenState
            : done < WallsStart || building.buildingSaveData?.buildingType == BuildingType.DECORATION ? "pit" : done < RoofStart ? "" : "roof";
        if (stage == shownStage)
            return;
        if (isRepair)
            AddScaffold(building.buildingSaveData!.GetBuildingData()!.addressableId);
        this.model.State = shownStage = stage;
        // the countdown floats just above the model
        if (building.modelComponent.OrNull() is not { } model)
            return;
        model.height = this.model.Model.GetMesh(stage).Bounds.Max.Y * BuildingModelFactory.Scale;
        building.GetUIBaseBuildingView()?.SetModelPosition(model);
    }

    void AddScaffold(string ruin)
    {
        model.ModelName = ruin;
        Object.Add<UpgradeScaffold>(scaffold => scaffold.size = BuildingModelFactory.GetScaffoldSize(model.Model))
            .SetStage(UpgradingAnimationStage.UPGRADING, force: true);
    }
}
