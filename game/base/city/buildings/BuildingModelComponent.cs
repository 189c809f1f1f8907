namespace Vantor;

/// <summary>What a building's view needs of its model: looks for each state, the box that a finger hits, a camera near by, the scaffold and signs of work.</summary>
public class BuildingModelComponent : Component
{
    /// <summary>The visible model; its looks change with the building's state.</summary>
    public SceneObject buildingModel = null!;

    /// <summary>Bars a broken building that can't be repaired yet.</summary>
    public SceneObject? shadowModel;

    public BoxCollider? mainCollider;

    /// <summary>Metres to the highest point, over which signs float.</summary>
    public float height = 8;

    /// <summary>Shows upgrades; none on models that have no levels.</summary>
    public UpgradeScaffold? upgradeAnimator;

    /// <summary>Lets the box be as high as the settings want it for the building's kind.</summary>
    public bool useColliderDefaultHeight;

    /// <summary>Seconds that the picture takes to get to <see cref="buildingCamera"/>.</summary>
    public float cameraTime = 1;

    /// <summary>Looks at the building from near by; off until somebody asks for it.</summary>
    public VirtualCamera? buildingCamera;

    public BuildingActivityComponent? buildingActivityComponent;

    /// <summary>None on a model without skins.</summary>
    public CustomizationModelComponent? customizationModelComponent;

    List<ModelView> buildingModelRenderers = [];
    BuildingView? buildingView;
    Routine? animationModel;
    Vector3 fullSize;

    protected override void OnCreated()
    {
        buildingModelRenderers = buildingModel.GetAllInBranch<ModelView>(withInactive: true);
        fullSize = buildingModel.LocalScale;
        if (useColliderDefaultHeight && mainCollider is { } box && GetBuildingView() is { } view)
        {
            var height = Containers.Get<SettingsCityBuildingMapScriptable>().GetDefaultBuildingColliderByType(view.GetBuildingType());
            (box.Size, box.Centre) = (box.Size with { Y = height }, box.Centre with { Y = height / 2 });
        }
    }

    public BuildingView? GetBuildingView() => buildingView ??= Object.GetInParents<BuildingView>();

    // --- looks

    public void LoadCustomizableAreas() => customizationModelComponent?.LoadCustomizableAreas();

    void SetLook(Look look)
    {
        foreach (var part in buildingModelRenderers)
            part.Look = look;
    }

    public void SetMaintenanceMaterial() => SetLook(Look.Maintenance);

    public void ReturnToNormalMaterial() => SetLook(Look.Normal);

    /// <summary>A broken building keeps its colours when it can be repaired; else it is grey and barred.</summary>
    public void SetAvailableBrokenBuilding(bool available)
    {
        shadowModel?.SetActive(!available);
        SetLook(available ? Look.Normal : Look.Broken);
    }

    // --- a building site rises

    /// <summary>Lets the site rise from the ground to its full height.</summary>
    /// <param name="startBuildingAnimation">The second of the movement at which it begins.</param>
    public void SetModelBlendShapeAnimation(float startBuildingAnimation, float timeTotalAnimation, bool skipAnimation)
    {
        ClearAnimation();
        if (!skipAnimation)
            animationModel = StartRoutine(Rise(startBuildingAnimation, timeTotalAnimation));
    }

    IEnumerator Rise(float time, float total)
    {
        while (time < total)
        {
            time += World.Time.Delta;
            SetHeight(Math.Clamp(time / total, 0, 1));
            yield return null;
        }
    }

    void SetHeight(float share) => buildingModel.LocalScale = fullSize with { Y = fullSize.Y * share };

    public void ClearAnimation()
    {
        animationModel?.Stop();
        animationModel = null;
        SetHeight(1);
    }

    // --- upgrades

    public Task SetUpgradingBuilding(bool doFeedback) => ChangeStage(UpgradingAnimationStage.UPGRADING, UpgradingAnimationStage.OFF, doFeedback);

    public Task SetCompletedUpgradeBuilding(bool doFeedback) => ChangeStage(UpgradingAnimationStage.COMPLETED, UpgradingAnimationStage.UPGRADING, doFeedback);

    public Task SetEndUpgradeBuilding() => ChangeStage(UpgradingAnimationStage.END, UpgradingAnimationStage.COMPLETED, true);

    /// <summary>An animated change always starts from the stage before.</summary>
    async Task ChangeStage(UpgradingAnimationStage stage, UpgradingAnimationStage before, bool isAnimated)
    {
        if (upgradeAnimator.OrNone() is not { } scaffold || scaffold.Stage == stage && stage != UpgradingAnimationStage.END)
            return;
        if (!isAnimated)
        {
            scaffold.SetStage(stage, force: true);
            return;
        }
        if (scaffold.Stage != before)
        {
            scaffold.SetStage(before, force: true);
            await HelperCore.WaitAtLeastOneFrame();
        }
        if (!scaffold.IsDestroyed)
            scaffold.SetStage(stage, force: false);
    }

    public void SetStageUpgradeBuilding(UpgradingAnimationStage stage) => upgradeAnimator?.SetStage(stage, force: false);

    public void ForceOffUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.OFF, force: true);

    public void ForceUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.UPGRADING, force: true);

    public void ForceCompletedUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.COMPLETED, force: true);

    // --- work

    public void SetBuildingActivity(BuildingActivity buildingActivity) => buildingActivityComponent?.SetBuildingActivity(buildingActivity);
}
