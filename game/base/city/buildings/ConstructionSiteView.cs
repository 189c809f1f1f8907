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

    /// <summary>Seconds in which the building's countdown rises above new walls or a new roof.</summary>
    const float SignRiseSeconds = 0.6f;

    public ModelView siteModel = null!;

    BuildingView? building;

    /// <summary>The state of the model that shows the current progress; null before the first update.</summary>
    string? shownStage;

    /// <summary>Whether this site shows a broken building in a scaffold.</summary>
    public bool IsRepair => shownStage == BuildingModelFactory.BrokenStateName;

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
            ShowNextStage(building, stage).Forget();
            return;
        }

        if (isRepair)
            ShowBuildingInScaffold(building.buildingSaveData!.GetBuildingData()!.addressableId);
        else
            AnimateSite();
        siteModel.ModelStateName = stage;
        PlaceSignAboveModel(building, GetModelHeight(stage));
    }

    /// <summary>Hides the site in dust, from which it appears with new walls or a roof.</summary>
    async Task ShowNextStage(BuildingView building, string stage)
    {
        MoveSignAboveModel(building, stage);
        var height = GetModelHeight(stage);
        await BuildingFeedbackFactory.HideInDust(Object, building.GetModelSize() with { Y = height }, isSmall: true);
        if (!IsDestroyed)
            siteModel.ModelStateName = stage;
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

    /// <summary>Lets the building's countdown rise to the height of the next stage.</summary>
    void MoveSignAboveModel(BuildingView building, string stage)
    {
        World.Tweens.Kill(this);
        var model = Object.Get<BuildingModelComponent>()!;
        this.TweenValue(() => model.height, GetModelHeight(stage), height => PlaceSignAboveModel(building, height), SignRiseSeconds, Ease.SineInOut);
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
        var isCityLoading = GameData.City.CityBuildingStatus == CityBuildingStatus.LOADING_CITY;
        scaffold.SetStage(UpgradingAnimationStage.UPGRADING, skipsAnimation: isCityLoading);

        // the close-up camera was set up for a new building site, which is usually lower
        var closeUpCamera = Object.Get<BuildingModelComponent>()!.buildingCamera as BuildingCloseUpCamera;
        closeUpCamera?.SetBuildingSize(siteModel.Model.Bounds.Size * BuildingModelFactory.ModelScale);
    }
}
