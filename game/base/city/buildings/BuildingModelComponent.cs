namespace Vantor;

/// <summary>
/// The parts of a building's model that its view uses: the looks for each state, the tap area, the close-up camera, the scaffold and the activity effects.
/// </summary>
public class BuildingModelComponent : Component
{
    /// <summary>The visible model, whose look depends on the building's state.</summary>
    public SceneObject buildingModel = null!;

    /// <summary>Bars in front of a broken building that the player can't repair yet.</summary>
    public SceneObject? shadowModel;

    public BoxCollider? mainCollider;

    /// <summary>Height of the model in metres. The building's signs float above it.</summary>
    public float height = 8;

    /// <summary>The scaffold for upgrades; null for models without levels.</summary>
    public UpgradeScaffold? upgradeAnimator;

    /// <summary>Whether the tap area gets the height that the settings define for the building's type.</summary>
    public bool useColliderDefaultHeight;

    /// <summary>Seconds that the camera takes to move to <see cref="buildingCamera"/>.</summary>
    public float cameraTime = 1;

    /// <summary>A close-up camera, inactive until it is needed.</summary>
    public VirtualCamera? buildingCamera;

    public BuildingActivityComponent? buildingActivityComponent;

    /// <summary>The skins of the model; null if it can't have any.</summary>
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
            var height = DataContainers.Get<SettingsCityBuildingMapScriptable>().GetDefaultBuildingColliderByType(view.GetBuildingType());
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

    /// <summary>Shows a broken building in its normal colours if the player can repair it, otherwise grey and behind bars.</summary>
    public void SetAvailableBrokenBuilding(bool available)
    {
        shadowModel?.SetActive(!available);
        SetLook(available ? Look.Normal : Look.Broken);
    }

    // --- building sites

    /// <summary>Plays the animation of a building site that grows from the ground to its full height.</summary>
    /// <param name="startBuildingAnimation">Seconds of the animation to skip at the beginning.</param>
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

    /// <summary>Changes the stage of the scaffold. An animated change first resets the scaffold to the previous stage.</summary>
    async Task ChangeStage(UpgradingAnimationStage stage, UpgradingAnimationStage before, bool isAnimated)
    {
        if (upgradeAnimator.OrNull() is not { } scaffold || scaffold.Stage == stage && stage != UpgradingAnimationStage.END)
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

    // --- activity

    public void SetBuildingActivity(BuildingActivity buildingActivity) => buildingActivityComponent?.SetBuildingActivity(buildingActivity);
}
