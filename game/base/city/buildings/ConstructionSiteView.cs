namespace Vantor;

/// <summary>
/// Shows the progress on a building site: first a pit, then walls, then a roof. A broken building that is being repaired stands inside a scaffold instead.
/// </summary>
public sealed class ConstructionSiteView : Component
{
    /// <summary>The fraction of the building time after which the walls appear.</summary>
    const double WallsStartProgress = 0.25;

    /// <summary>The fraction of the building time after which the roof appears.</summary>
    const double RoofStartProgress = 0.7;

    /// <summary>The states of the model. It shows the walls in its normal state, which has no name.</summary>
    const string Pit = "pit", Walls = "", Roof = "roof";

    /// <summary>Seconds in which new walls or a roof grow.</summary>
    const float GrowthSeconds = 1.6f;

    /// <summary>Seconds in which the pit and its digger disappear behind the dust.</summary>
    const float PitSeconds = 0.5f;

    /// <summary>The height of the walls before they get a roof, as a fraction of the final height.</summary>
    const float UnfinishedHeight = 0.34f;

    public ModelView siteModel = null!;

    BuildingView? building;

    /// <summary>The state of the model that shows the current progress; null before the first update.</summary>
    string? shownStage;

    /// <summary>Returns whether a broken building is being repaired on this building site. False if a new building is being built.</summary>
    public static bool IsRepairSite(BuildingSaveData? building) =>
        building is { cityBuildingStatus: BuildingStatus.BUILDING, buildingType: not (BuildingType.RENT_HOUSE or BuildingType.DECORATION) }
        && ModelLibrary.Shared.ContainsModel(building.GetBuildingData()?.addressableId ?? "");

    protected override void OnStarted() => UpdateStage();

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            UpdateStage();
    }

    /// <summary>Shows the model for the current progress, if it has changed.</summary>
    void UpdateStage()
    {
        building ??= Object.GetInParents<BuildingView>();

        // when the building is complete, the site stays as it is until the new model replaces it
        var isComplete = shownStage is not null && building?.GetBuildingStatus() != BuildingStatus.BUILDING;
        if (building is null || isComplete)
            return;

        var isRepair = IsRepairSite(building.buildingSaveData);
        var stage = isRepair ? BuildingModelFactory.BrokenStateName : GetConstructionStage(building);
        if (stage == shownStage)
            return;

        var isFirstStage = shownStage is null;
        shownStage = stage;
        if (!isFirstStage)
        {
            StartRoutine(LetStageGrow(building, stage));
            return;
        }

        if (isRepair)
            ShowBuildingInScaffold(building.buildingSaveData!.GetBuildingData()!.addressableId);
        else
            AnimateSite();
        siteModel.ModelStateName = stage;
        PlaceSignAboveModel(building, GetModelHeight(stage));
    }

    /// <summary>Lets the walls grow from the ground after the pit has disappeared there, or lets the walls grow higher and get a roof.</summary>
    IEnumerator LetStageGrow(BuildingView building, string stage)
    {
        MoveSignAboveModel(building, stage);
        if (siteModel.ModelStateName != Pit)
        {
            // the walls may still be growing
            var wallHeight = siteModel.FindPart("house")!.LocalScale.Y;
            siteModel.ModelStateName = stage;
            LetPartGrow("house", wallHeight * UnfinishedHeight);
            yield break;
        }

        building.startEditModelFeedbacks?.PlayFeedbacks();
        yield return siteModel.FindPart("pit")!.TweenScale(new(1, BuildingFeedbackFactory.SunkHeight, 1), PitSeconds, Ease.SineInOut);
        siteModel.ModelStateName = stage;
        foreach (var part in (string[])["floor", "scaffold", "crane", "house"])
            LetPartGrow(part, BuildingFeedbackFactory.SunkHeight);
        building.startEditModelFeedbacks?.StopFeedbacks();
    }

    /// <param name="initialHeight">The height at the beginning, as a fraction of the final height.</param>
    void LetPartGrow(string partName, float initialHeight)
    {
        var part = siteModel.FindPart(partName)!;
        World.Tweens.Kill(part);
        part.LocalScale = new(1, initialHeight, 1);
        part.TweenScale(Vector3.One, GrowthSeconds, Ease.SineInOut);
    }

    void AnimateSite()
    {
        MovingPartAnimator.AddToModel(siteModel);
        BuildingSiteCrane.AddToModel(siteModel);
    }

    /// <summary>Returns the state of the model for a new building: a pit, then walls, and then also a roof. Decorations stay a pit.</summary>
    static string GetConstructionStage(BuildingView building)
    {
        if (building.buildingSaveData?.buildingType == BuildingType.DECORATION)
            return Pit;

        // a construction without an end counts as complete
        var end = building.GetEndDateTime();
        var secondsLeft = end is null ? 0 : (end.Value - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        var progress = 1 - secondsLeft / Math.Max(1, building.GetBuildSecondsToBuild());
        return progress switch
        {
            < WallsStartProgress => Pit,
            < RoofStartProgress => Walls,
            _ => Roof,
        };
    }

    /// <summary>Lets the building's countdown rise while the model grows.</summary>
    void MoveSignAboveModel(BuildingView building, string stage)
    {
        World.Tweens.Kill(this);
        var model = Object.Get<BuildingModelComponent>()!;
        this.TweenValue(() => model.height, GetModelHeight(stage), height => PlaceSignAboveModel(building, height), GrowthSeconds, Ease.SineInOut);
    }

    float GetModelHeight(string stage) => siteModel.Model.GetMesh(stage).Bounds.Max.Y * BuildingModelFactory.ModelScale;

    /// <summary>Lets the building's countdown float just above a model of this height.</summary>
    void PlaceSignAboveModel(BuildingView building, float height)
    {
        // read the model from this object, because a building doesn't know its model yet if it has just been loaded
        var model = Object.Get<BuildingModelComponent>()!;
        model.SetSiteHeight(height);
        building.GetUIBaseBuildingView()?.PlaceAboveModel(model);
    }

    /// <summary>Shows an existing building inside a scaffold, instead of a new building site.</summary>
    void ShowBuildingInScaffold(string buildingModel)
    {
        siteModel.ModelName = buildingModel;
        var scaffold = Object.Add<UpgradeScaffold>(component => component.scaffoldSize = BuildingModelFactory.GetScaffoldSize(siteModel.Model));
        scaffold.SetStage(UpgradingAnimationStage.UPGRADING, skipsAnimation: true);

        // the close-up camera was set up for a new building site, which is usually lower
        var closeUpCamera = Object.Get<BuildingModelComponent>()!.buildingCamera as BuildingCloseUpCamera;
        closeUpCamera?.SetBuildingSize(siteModel.Model.Bounds.Size * BuildingModelFactory.ModelScale);
    }
}
