namespace Vantor;

/// <summary>
/// The parts of a building's 3D model: its appearance in each state, the area that can be tapped, the close-up camera, the scaffold and the effects.
/// </summary>
public class BuildingModelComponent : Component
{
    /// <summary>
    /// The object that contains the building's 3D model. The scaffold, the cameras and the barriers in front of a broken building are separate objects.
    /// </summary>
    public SceneObject buildingModel = null!;

    /// <summary>The road barriers in front of a broken building that the player can't repair yet; null if the model isn't that of a broken building.</summary>
    public SceneObject? shadowModel;

    public BoxCollider? mainCollider;

    /// <summary>The height of the model in metres. The building's floating signs are above it.</summary>
    public float height = 8;

    /// <summary>The width, height and depth of the model in metres; null if it has no area that accepts taps.</summary>
    public Vector3? Size => mainCollider is null ? null : mainCollider.Size with { Y = height };

    /// <summary>The scaffold that surrounds the building during an upgrade; null if the building has only one level.</summary>
    public UpgradeScaffold? upgradeAnimator;

    /// <summary>Whether the collider gets the height that the settings define for this type of building, instead of the model's height.</summary>
    public bool useColliderDefaultHeight;

    /// <summary>How many seconds the view takes to move to <see cref="buildingCamera"/>.</summary>
    public float cameraTime = 1;

    /// <summary>The close-up camera. It is only active while the player sees the building from close by, for example beside the building's menu.</summary>
    public VirtualCamera? buildingCamera;

    public BuildingActivityComponent? buildingActivityComponent;

    /// <summary>Shows the skins that the player has chosen for the building; null if it can't have any.</summary>
    public CustomizationModelComponent? customizationModelComponent;

    List<ModelView> buildingModelRenderers = [];
    BuildingView? buildingView;
    Routine? animationModel;
    Vector3 fullScale;

    protected override void OnCreated()
    {
        buildingModelRenderers = buildingModel.GetAllInBranch<ModelView>(withInactive: true);
        fullScale = buildingModel.LocalScale;
        if (useColliderDefaultHeight && mainCollider is { } tapArea && GetBuildingView() is { } view)
            SetDefaultHeight(tapArea, view.GetBuildingType());
    }

    /// <summary>Gives the area that accepts taps the height that the settings define for this type of building.</summary>
    static void SetDefaultHeight(BoxCollider tapArea, BuildingType type)
    {
        var defaultHeight = GameData.Get<SettingsCityBuildingMapScriptable>().GetDefaultBuildingColliderByType(type);
        SetHeight(tapArea, defaultHeight);
    }

    static void SetHeight(BoxCollider tapArea, float metres)
    {
        tapArea.Size = tapArea.Size with { Y = metres };
        tapArea.Centre = tapArea.Centre with { Y = metres / 2 };
    }

    /// <summary>Sets the height of a building site, whose model gets higher with each stage. The area that accepts taps has the same height.</summary>
    public void SetSiteHeight(float metres)
    {
        height = metres;
        if (mainCollider is not null)
            SetHeight(mainCollider, metres);
    }

    /// <summary>Returns the building to which this model belongs; null if the model is shown outside the city.</summary>
    public BuildingView? GetBuildingView() => buildingView ??= Object.GetInParents<BuildingView>();

    // --- looks

    public void LoadCustomizableAreas() => customizationModelComponent?.LoadCustomizableAreas();

    void SetLook(ModelLook look)
    {
        foreach (var part in buildingModelRenderers)
            part.Look = look;
    }

    public void SetMaintenanceMaterial() => SetLook(ModelLook.Maintenance);

    public void ReturnToNormalMaterial() => SetLook(ModelLook.Normal);

    /// <summary>Sets how a broken building looks: in its normal colours if the player can repair it, otherwise grey and behind road barriers.</summary>
    public void SetAvailableBrokenBuilding(bool available)
    {
        shadowModel?.SetActive(!available);
        SetLook(available ? ModelLook.Normal : ModelLook.Broken);
    }

    // --- building sites

    /// <summary>Lets the model of a new building site grow from the ground to its full height.</summary>
    /// <param name="startBuildingAnimation">Seconds of the animation to skip at the beginning.</param>
    /// <param name="timeTotalAnimation">The length of the whole animation in seconds.</param>
    /// <param name="skipAnimation">Whether to show the building site in its full height at once.</param>
    public void SetModelBlendShapeAnimation(float startBuildingAnimation, float timeTotalAnimation, bool skipAnimation)
    {
        ClearAnimation();
        if (!skipAnimation)
            animationModel = StartRoutine(AnimateGrowth(startBuildingAnimation, timeTotalAnimation));
    }

    IEnumerator AnimateGrowth(float elapsedSeconds, float totalSeconds)
    {
        while (elapsedSeconds < totalSeconds)
        {
            elapsedSeconds += World.Time.DeltaSeconds;
            SetRelativeHeight(Math.Clamp(elapsedSeconds / totalSeconds, 0, 1));
            yield return null;
        }
    }

    /// <summary>Sets the height of the model as a fraction of its normal height.</summary>
    void SetRelativeHeight(float fraction) => buildingModel.LocalScale = fullScale with { Y = fullScale.Y * fraction };

    /// <summary>Stops the growth of a building site, and shows it in its full height.</summary>
    public void ClearAnimation()
    {
        animationModel?.Stop();
        animationModel = null;
        SetRelativeHeight(1);
    }

    // --- changes of the height

    /// <summary>How much higher than normal the model is, as a fraction of its height.</summary>
    public float Stretch
    {
        get => buildingModel.LocalScale.Y / fullScale.Y - 1;
        set
        {
            // the model also gets a little wider while it is higher than normal
            const float wideningFactor = 0.15f;
            var width = 1 + value * wideningFactor;
            buildingModel.LocalScale = fullScale * new Vector3(width, 1 + value, width);
        }
    }

    // --- upgrades

    public Task SetUpgradingBuilding(bool doFeedback) => ChangeStage(UpgradingAnimationStage.UPGRADING, UpgradingAnimationStage.OFF, doFeedback);

    public Task SetCompletedUpgradeBuilding(bool doFeedback) => ChangeStage(UpgradingAnimationStage.COMPLETED, UpgradingAnimationStage.UPGRADING, doFeedback);

    public Task SetEndUpgradeBuilding() => ChangeStage(UpgradingAnimationStage.END, UpgradingAnimationStage.OFF, isAnimated: true);

    /// <summary>Changes the scaffold around the building to the given stage.</summary>
    /// <param name="previousStage">The stage with which the animation begins.</param>
    async Task ChangeStage(UpgradingAnimationStage stage, UpgradingAnimationStage previousStage, bool isAnimated)
    {
        if (upgradeAnimator.NullIfDestroyed() is not { } scaffold)
            return;

        // only the animation of the last stage can be repeated
        var canRepeatStage = stage == UpgradingAnimationStage.END;
        if (scaffold.Stage == stage && !canRepeatStage)
            return;

        if (isAnimated)
            await ShowFirst(previousStage, scaffold);
        if (!scaffold.IsDestroyed)
            scaffold.SetStage(stage, skipsAnimation: !isAnimated);
    }

    /// <summary>Shows the stage with which an animation begins, if the scaffold isn't in this stage yet.</summary>
    static async Task ShowFirst(UpgradingAnimationStage stage, UpgradeScaffold scaffold)
    {
        if (scaffold.Stage == stage)
            return;

        scaffold.SetStage(stage, skipsAnimation: true);
        await HelperCore.WaitAtLeastOneFrame();
    }

    public void SetStageUpgradeBuilding(UpgradingAnimationStage stage) => upgradeAnimator?.SetStage(stage, skipsAnimation: false);

    public void ForceOffUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.OFF, skipsAnimation: true);

    public void ForceUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.UPGRADING, skipsAnimation: true);

    public void ForceCompletedUpgradingState() => upgradeAnimator?.SetStage(UpgradingAnimationStage.COMPLETED, skipsAnimation: true);

    // --- activity

    public void SetBuildingActivity(BuildingActivity buildingActivity) => buildingActivityComponent?.SetBuildingActivity(buildingActivity);
}
