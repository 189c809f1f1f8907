using static Vantor.UI.UILoadingScreen;

namespace Vantor.Effects;

/// <summary>
/// Shows effects that point the player at objects, such as arrows. Waits until these objects exist, and moves the effects together with them.
/// </summary>
public partial class ObjectEffectsController : Component
{
    /// <summary>The seconds for which an object at which effects point can be out of view before the camera moves back to it.</summary>
    const float MaxSecondsOutOfView = 2;

    readonly ObjectPool<ObjectEffectBase> effects = new();
    readonly Dictionary<TargetObjectsSettings, Request> requests = [];
    readonly List<EffectReferences> shownTargets = [];
    readonly List<SceneObject> hitObjects = [];
    readonly ITapFilter[] tapFilters = ImplementationFinder.CreateAll<ITapFilter>();
    readonly Listeners listeners = new();
    (CameraView View, Vector2 Screen) lastView;
    bool hasBlockedInput;
    double lastTimeInView;

    public Canvas canvas = null!;
    public OverlapCostCalculator coverCosts = null!;

    /// <summary>The default parent of the effects.</summary>
    public SceneObject content = null!;
    public FocusHighlightController focusHighlightController = null!;

    protected override void OnCreated() =>
        listeners.Add<TriggerObjectEffect>(StartRequest).Add<TriggerRemoveObjectEffect>(request => EndRequest(request.targetObjectsSettings));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // end all requests without calling their callbacks, because the player hasn't done what the effects ask for
        foreach (var request in requests.Keys.ToArray())
        {
            request.callbackEndEffect = null;
            EndRequest(request);
        }
    }

    /// <summary>Returns the objects that were found for a request. The effects of the request, such as arrows, point the player at them.</summary>
    public IReadOnlyList<EffectReferences> GetRequestTargets(TargetObjectsSettings request) => requests.GetValueOrDefault(request)?.Targets ?? [];

    /// <summary>Stops tracking an effect that has been destroyed, so that it isn't returned to its pool.</summary>
    public void DetachEffectFromPool(ObjectEffectBase objectEffect) => effects.Detach(objectEffect);

    // --- starting

    void StartRequest(TriggerObjectEffect effect)
    {
        var settings = effect.targetObjectsSettings;
        if (requests.ContainsKey(settings))
        {
            VtrLogger.LogException("This guidance is shown already");
            return;
        }

        var request = requests[settings] = new();
        settings.callbackEndEffect = effect.OnEndEffect;
        request.WaitRoutine = StartRoutine(WaitForTargets(effect, request));
    }

    IEnumerator WaitForTargets(TriggerObjectEffect effect, Request request)
    {
        var settings = effect.targetObjectsSettings;
        foreach (var entry in settings.targetSettingsData)
            while (entry.IsWaitingTarget)
            {
                if (entry.setLoadingReference && !request.HasLoadingScreen)
                {
                    request.HasLoadingScreen = true;
                    HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
                }

                yield return null;
            }

        HideLoadingScreen(request);
        foreach (var entry in settings.targetSettingsData)
            if (entry.delayEnter > 0)
                CallLater(entry.delayEnter, () =>
                {
                    if (requests.GetValueOrDefault(settings) == request && !entry.IsWaitingTarget)
                        AddTarget(settings, request, entry);
                });
            else
                AddTarget(settings, request, entry);
        while (request.Targets.Count > 0 && request.Targets.TrueForAll(static shownTarget => !shownTarget.hasScreenPosition))
            yield return null;
        effect.isShown = true;
    }

    static void HideLoadingScreen(Request request)
    {
        if (request.HasLoadingScreen)
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        request.HasLoadingScreen = false;
    }

    void AddTarget(TargetObjectsSettings settings, Request request, TargetObjectSettingsData entry)
    {
        if (entry.target.GetTarget() is not { } target)
            return;

        var shownTarget = new EffectReferences
        {
            targetObjectsSettings = settings,
            gameObjectTargetSettings = entry,
            targetObject = target,
            rectTransform = target.Rect,
        };
        if (target.Rect is { } rect)
        {
            shownTarget.allRectTransforms = entry.includeChildrens ? [.. GetRectsInBranch(target)] : [rect];
            shownTarget.targetCanvas = entry.useParentCanvas ? GetOutermostCanvas(target) : canvas;
        }

        if (entry.ignoreThisObjectComponent)
            InteractionManager.Instance.AddAllowedObject(target);
        if (entry.addOnlyClickableCityItems)
            foreach (var filter in tapFilters)
                filter.AddAllowedTarget(target);
        MeasureTarget(shownTarget);
        request.Targets.Add(shownTarget);
        shownTargets.Add(shownTarget);
        UpdateVisibility(shownTarget);
        if (entry.hasTrigger)
        {
            shownTarget.triggers = [.. TriggerSystem.GetTriggers(entry.triggersSettings, new(this, target)).OfType<ITrigger>()];
            TriggerSystem.SetTriggers(shownTarget.triggers, () => EndRequest(settings));
        }
    }

    /// <summary>Shows the effects that point at an object while this object is visible, and removes them while it is missing or covered by a popup.</summary>
    void UpdateVisibility(EffectReferences shownTarget)
    {
        var isVisible = shownTarget.hasScreenPosition && shownTarget.targetObject.IsActiveInHierarchy
            && !IsBehindPopup(shownTarget.targetObject) && !IsBehindOverlay(shownTarget);
        if (isVisible == shownTarget.hasVisibleEffects)
            return;

        shownTarget.hasVisibleEffects = isVisible;
        if (isVisible)
            SpawnEffects(shownTarget);
        else
            RemoveEffects(shownTarget);
        UpdateInputBlock();
    }

    void SpawnEffects(EffectReferences shownTarget)
    {
        var parent = shownTarget.gameObjectTargetSettings.GetContent(shownTarget.targetObject) ?? content;
        shownTarget.effects = [.. shownTarget.gameObjectTargetSettings.effectSettings
            .Select(effect => SpawnEffect(shownTarget, effect, parent)).OfType<ObjectEffectBase>()];
    }

    static bool IsBehindPopup(SceneObject target) =>
        GameData.Pages.HasPopupOpen && target.GetInParents<UIPopupsController>() is null;

    /// <summary>Returns whether an overlay as large as the screen, such as the view with an item's details, covers the object at which effects point.</summary>
    bool IsBehindOverlay(EffectReferences shownTarget)
    {
        World.Ui.Input.FindElementsAt(ObjectEffectHelper.LocalToWorldPosition(canvas, shownTarget.targetValues.rect.Centre), hitObjects);
        foreach (var hit in hitObjects)
        {
            if (InteractionManager.IsPartOf(hit, shownTarget.targetObject) || InteractionManager.IsPartOf(shownTarget.targetObject, hit))
                return false;
            if (hit.Rect!.WorldBounds.Size is var size && size.X >= World.Ui.ScreenSizeInPixels.X && size.Y >= World.Ui.ScreenSizeInPixels.Y
                && hit.Get<Graphic>() is { IsInvisible: false } && GetOutermostCanvas(hit)?.SortOrder < PersistentSystems.SpotlightSortOrder)
                return true;
        }

        return false;
    }

    /// <summary>Creates an effect that points at an object. Returns null if this fails, so that the other effects are still shown.</summary>
    ObjectEffectBase? SpawnEffect(EffectReferences target, EffectSettingsBase settings, SceneObject parent)
    {
        var effect = effects.Spawn(settings.GetObjectEffect(), parent);
        try
        {
            effect.Initialize(this, target, settings);
            if (!target.gameObjectTargetSettings.setAsLastSibling)
                effect.Object.SetAsFirstSibling();
            return effect;
        }
        catch (Exception failure)
        {
            VtrLogger.LogException(failure.Message, failure);
            effect.Object.Destroy();
            return null;
        }
    }

    static IEnumerable<AnchoredRect> GetRectsInBranch(SceneObject element) =>
        element is { IsActiveInHierarchy: true, Rect: { } rect } ? element.Children.SelectMany(GetRectsInBranch).Prepend(rect) : [];

    public static Canvas? GetOutermostCanvas(SceneObject target)
    {
        Canvas? outermost = null;
        for (var element = target; element is not null; element = element.Parent)
            outermost = element.Get<Canvas>() ?? outermost;
        return outermost;
    }

    // --- following the targets

    void MeasureTarget(EffectReferences shownTarget)
    {
        var values = shownTarget.targetValues;
        var target = shownTarget.targetObject;
        values.target = target;
        values.outScreen = false;
        shownTarget.measuredPlacementVersion = target.PlacementChangeCount;
        shownTarget.wasActive = target.IsActiveInHierarchy;
        Box2 screen;
        if (shownTarget.rectTransform is { } rect)
        {
            values.bounds = TransformUtills.CalculateUnscaledBounds(rect, shownTarget.allRectTransforms);
            screen = TransformUtills.RectTransformToScreenSpace(shownTarget.allRectTransforms, null);
        }
        else
        {
            var measured = shownTarget.measuredObject.NullIfDestroyed() ?? (shownTarget.measuredObject = GetMeasuredObject(target));
            values.bounds = GetRelativeBounds(measured, shownTarget.gameObjectTargetSettings.includeChildrens);
            screen = TransformUtills.CalculateScreenRectFromBound(measured, World.Cameras, values.bounds, out values.outScreen);
        }

        TransformUtills.ScreenRectToLocalRectInRectangle(canvas.Rect, screen, null, out values.rect);

        // an interface element must lie on the screen, so that effects can point at it; to an object in the 3D world, the camera can always move
        shownTarget.hasScreenPosition = shownTarget.rectTransform is null
            || values.rect.Size != Vector2.Zero && canvas.Rect.LocalBounds.Contains(values.rect.Centre);
    }

    /// <summary>Returns the bounds of an object, relative to its position.</summary>
    static Box3 GetRelativeBounds(SceneObject body, bool withChildren) => body.Get<ModelView>() is { ModelName.Length: > 0 } model
        ? new(model.Model.Bounds.Min * body.LocalScale, model.Model.Bounds.Max * body.LocalScale) : TransformUtills.CalculateUnscaledBounds(body, withChildren);

    /// <summary>
    /// Returns the part of a 3D object that determines its position and size: the object itself, or its largest part if it has no model or collider of its own.
    /// </summary>
    static SceneObject GetMeasuredObject(SceneObject target) => target.Get<ModelView>() is not null || target.Get<BoxCollider>() is not null ? target
        : target.GetAllInBranch<ModelView>().MaxBy(static part => part.WorldBounds.Size.Length())?.Object ?? target;

    protected override void OnLateStep()
    {
        if (shownTargets.Count == 0)
            return;

        // objects in the 3D world change their positions on the screen when the camera moves or the window is resized
        var currentView = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        var hasViewChanged = currentView != lastView;
        lastView = currentView;
        for (var index = shownTargets.Count - 1; index >= 0; index--)
        {
            var shownTarget = shownTargets[index];
            if (shownTarget.targetObject.IsDestroyed)
            {
                ReleaseTarget(shownTarget);
                requests.GetValueOrDefault(shownTarget.targetObjectsSettings)?.Targets.Remove(shownTarget);
                UpdateInputBlock();
                continue;
            }

            // show the effects one frame after the object at which they point has appeared, because its layout isn't complete before
            var hadScreenPosition = shownTarget.hasScreenPosition;
            if (hasViewChanged && shownTarget.rectTransform is null || shownTarget.measuredPlacementVersion != shownTarget.targetObject.PlacementChangeCount
                || shownTarget.wasActive != shownTarget.targetObject.IsActiveInHierarchy)
            {
                MeasureTarget(shownTarget);
                shownTarget.targetValues.TriggerValueChange();
            }

            if (hadScreenPosition)
                UpdateVisibility(shownTarget);
        }

        MoveTargetsIntoView();
    }

    /// <summary>
    /// Moves the camera back to objects at which effects point, if they have been out of view for some time. Waits while the player touches the screen.
    /// </summary>
    void MoveTargetsIntoView()
    {
        var isLost = World.Input.Touches.Count == 0 && shownTargets.Exists(IsOutOfView);
        if (isLost && World.Time.ScaledSeconds - lastTimeInView <= MaxSecondsOutOfView)
            return;

        lastTimeInView = World.Time.ScaledSeconds;
        if (isLost)
            foreach (var shownTarget in shownTargets.FindAll(IsOutOfView))
                shownTarget.gameObjectTargetSettings.target.MoveIntoView();
    }

    static bool IsOutOfView(EffectReferences shownTarget) => shownTarget is { hasVisibleEffects: true, targetValues.outScreen: true };

    // --- ending

    void EndRequest(TargetObjectsSettings settings)
    {
        if (!requests.Remove(settings, out var request))
            return;

        request.WaitRoutine?.Stop();
        HideLoadingScreen(request);
        foreach (var shownTarget in request.Targets)
            ReleaseTarget(shownTarget);
        foreach (var entry in settings.targetSettingsData)
            entry.target.Release();
        UpdateInputBlock();
        settings.callbackEndEffect?.Invoke();
    }

    void ReleaseTarget(EffectReferences shownTarget)
    {
        shownTargets.Remove(shownTarget);
        RemoveEffects(shownTarget);
        if (shownTarget.gameObjectTargetSettings.ignoreThisObjectComponent)
            InteractionManager.InstanceOrNull?.RemoveAllowedObject(shownTarget.targetObject);
        if (shownTarget.gameObjectTargetSettings.addOnlyClickableCityItems)
            foreach (var filter in tapFilters)
                filter.RemoveAllowedTarget(shownTarget.targetObject);
        TriggerSystem.ReleaseTriggers(shownTarget.triggers);
    }

    void RemoveEffects(EffectReferences shownTarget)
    {
        foreach (var effect in shownTarget.effects)
            try
            {
                effect.RemoveEffect();
                effects.Despawn(effect);
            }
            catch (Exception failure)
            {
                VtrLogger.LogException(failure.Message, failure);
                effect.Object.Destroy();
            }

        shownTarget.effects = [];
    }

    /// <summary>Blocks input to all objects except those that are explicitly allowed, while the settings of visible effects require it.</summary>
    void UpdateInputBlock()
    {
        var isBlocked = shownTargets.Exists(static shownTarget => shownTarget is { hasVisibleEffects: true, gameObjectTargetSettings.disableComponents: true });
        if (isBlocked || hasBlockedInput)
            InteractionManager.InstanceOrNull?.SetEnableComponents(!isBlocked);
        hasBlockedInput = isBlocked;
    }

    /// <summary>A request to show effects. It exists until the effects have ended.</summary>
    sealed class Request
    {
        public readonly List<EffectReferences> Targets = [];
        public Routine? WaitRoutine;
        public bool HasLoadingScreen;
    }
}
