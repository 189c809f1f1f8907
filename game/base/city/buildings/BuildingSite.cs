namespace Vantor;

/// <summary>Lets a building site grow as its time passes: a pit, walls, the roof.</summary>
public sealed class BuildingSite : Component
{
    // shares of the whole time from which the walls and the roof are seen
    const double Walls = 0.25, Roof = 0.7;

    public ModelView site = null!;

    BuildingView? building;
    string? shownStage;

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
        var stage = done < Walls ? "pit" : done < Roof ? "" : "roof";
        if (stage == shownStage)
            return;
        site.State = shownStage = stage;
        // its countdown stands close above it
        if (building.modelComponent.OrNone() is not { } model)
            return;
        model.height = site.Model.GetMesh(stage).Bounds.Max.Y * BuildingModels.Scale;
        building.GetUIBaseBuildingView()?.SetModelPosition(model);
    }
}
