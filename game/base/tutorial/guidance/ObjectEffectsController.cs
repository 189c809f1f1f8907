using static Vantor.UI.UILoadingScreen;

namespace Vantor.Effects;

/// <summary>Shows effects on target objects as soon as they exist, moves the effects with them, and removes them.</summary>
public partial class ObjectEffectsController : Component
{
    /// <summary>A request for effects, from the search for its targets until the effects end.</summary>
    sealed class Request
    {
        public readonly List<EffectReferences> Targets = [];
        public Routine? Wait;
        public bool HasLoadingScreen;
    }

    /// <summary>Seconds that a target may be out of view before the camera moves back to it.</summary>
    const float SecondsOffScreen = 2;

    readonly ObjectPool<ObjectEffectBase> effects = new();
    readonly Dictionary<TargetObjectsSettings, Request> requests = [];
    readonly List<EffectReferences> shownTargets = [];
    readonly List<SceneObject> hitObjects = [];
    readonly ITapFilter[] tapFilters = Kinds.CreateAll<ITapFilter>();
    readonly Listeners listeners = new();
    (View View, Vector2 Screen) lastView;
    bool hasBlockedInput;
    double lastTimeInView;

    public Canvas canvas = null!;
    public CoverCostCalculator coverCosts = null!;

    /// <summary>The default parent of the effects.</summary>
    public SceneObject content = null!;
    public FocusHighlightController focusHighlightController = null!;

    protected override void OnCreated() =>
        listeners.Add<TriggerObjectEffect>(Show).Add<TriggerRemoveObjectEffect>(request => Remove(request.targetObjectsSettings));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // the callbacks mean that the player has done something, so they must not run when the whole system ends
        foreach (var request in requests.Keys.ToArray())
        {
            request.callbackEndEffect = null;
            Remove(request);
        }
    }

    /// <summary>Returns the targets of a request for which effects were created.</summary>
    public IReadOnlyList<EffectReferences> GetTargets(TargetObjectsSettings request) => requests.GetValueOrDefault(request)?.Targets ?? [];

    /// <summary>Removes a destroyed effect from the pool.</summary>
    public void DetachEffectFromPool(ObjectEffectBase objectEffect) => effects.Detach(objectEffect);

    // --- starting

    void Show(TriggerObjectEffect effect)
    {
        var settings = effect.targetObjectsSettings;
        if (requests.ContainsKey(settings))
        {
            VtrLogger.LogException("This guidance is shown already");
            return;
        }
        var request = requests[settings] = new();
        settings.callbackEndEffect = effect.OnEndEffect;
        request.Wait = StartRoutine(Begin(effect, request));
    }

    IEnumerator Begin(TriggerObjectEffect effect, Request request)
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
                        Create(settings, request, entry);
                });
            else
                Create(settings, request, entry);
        while (request.Targets.Count > 0 && request.Targets.TrueForAll(static one => !one.hasScreenPosition))
            yield return null;
        effect.isShown = true;
    }

    static void HideLoadingScreen(Request request)
    {
        if (request.HasLoadingScreen)
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        request.HasLoadingScreen = false;
    }

    void Create(TargetObjectsSettings settings, Request request, TargetObjectSettingsData entry)
    {
        if (entry.target.GetTarget() is not { } target)
            return;
        var one = new EffectReferences
        {
            targetObjectsSettings = settings,
            gameObjectTargetSettings = entry,
            targetObject = target,
            rectTransform = target.Rect,
        };
        if (target.Rect is { } rect)
        {
            one.allRectTransforms = entry.includeChildrens ? [.. GetRects(target)] : [rect];
            one.targetCanvas = entry.useParentCanvas ? GetOutermostCanvas(target) : canvas;
        }
        if (entry.ignoreThisObjectComponent)
            InteractionManager.Instance.AddAllowedObject(target);
        if (entry.addOnlyClickableCityItems)
            foreach (var limit in tapFilters)
                limit.Add(target);
        Measure(one);
        request.Targets.Add(one);
        shownTargets.Add(one);
        UpdateVisibility(one);
        if (entry.hasTrigger)
        {
            one.triggers = [.. TriggerSystem.GetTriggers(entry.triggersSettings, new(this, target)).OfType<ITrigger>()];
            TriggerSystem.SetTriggers(one.triggers, () => Remove(settings));
        }
    }

    /// <summary>
    /// Shows or removes a target's effects. They are hidden while the target is missing or covered by a popup; then the rest of the interface can be tapped,
    /// too.
    /// </summary>
    void UpdateVisibility(EffectReferences one)
    {
        var isSeen = one.hasScreenPosition && one.targetObject.ActiveInHierarchy && !IsBehindPopup(one.targetObject) && !IsBehindOverlay(one);
        if (isSeen == one.hasEffects)
            return;
        one.hasEffects = isSeen;
        if (isSeen)
            SpawnEffects(one);
        else
            RemoveEffects(one);
        UpdateInputBlock();
    }

    void SpawnEffects(EffectReferences one)
    {
        var parent = one.gameObjectTargetSettings.GetContent(one.targetObject) ?? content;
        one.effects = [.. one.gameObjectTargetSettings.effectSettings.Select(effect => Spawn(one, effect, parent)).OfType<ObjectEffectBase>()];
    }

    static bool IsBehindPopup(SceneObject target) =>
        DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen && target.GetInParents<UIPopupsController>() is null;

    /// <summary>
    /// Returns whether a large overlay covers the target. The card of an item or a building isn't a popup, but darkens the page in the same way.
    /// </summary>
    bool IsBehindOverlay(EffectReferences one)
    {
        World.Ui.Input.RaycastAll(ObjectEffectHelper.LocalToWorldPosition(canvas, one.targetValues.rect.Centre), hitObjects);
        foreach (var hit in hitObjects)
        {
            if (InteractionManager.IsPartOf(hit, one.targetObject) || InteractionManager.IsPartOf(one.targetObject, hit))
                return false;
            if (hit.Rect!.WorldBounds.Size is var size && size.X >= World.Ui.ScreenSize.X && size.Y >= World.Ui.ScreenSize.Y
                && hit.Get<Graphic>() is { IsInvisible: false } && GetOutermostCanvas(hit)?.SortOrder < PersistentSystems.SpotlightOrder)
                return true;
        }
        return false;
    }

    /// <summary>Creates an effect. Returns null if it fails, so that the other effects are still shown.</summary>
    ObjectEffectBase? Spawn(EffectReferences target, EffectSettingsBase settings, SceneObject parent)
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

    static IEnumerable<Rect> GetRects(SceneObject at) =>
        at is { ActiveInHierarchy: true, Rect: { } rect } ? at.Children.SelectMany(GetRects).Prepend(rect) : [];

    public static Canvas? GetOutermostCanvas(SceneObject target)
    {
        Canvas? outermost = null;
        for (var at = target; at is not null; at = at.Parent)
            outermost = at.Get<Canvas>() ?? outermost;
        return outermost;
    }

    // --- following the targets

    void Measure(EffectReferences one)
    {
        var (values, target) = (one.targetValues, one.targetObject);
        (values.target, values.outScreen) = (target, false);
        (one.measuredPlacement, one.wasActive) = (target.PlacementVersion, target.ActiveInHierarchy);
        Box2 screen;
        if (one.rectTransform is { } rect)
        {
            values.bounds = TransformUtills.CalculateUnscaledBounds(rect, one.allRectTransforms);
            screen = TransformUtills.RectTransformToScreenSpace(one.allRectTransforms, null);
        }
        else
        {
            var body = one.measuredObject.OrNull() ?? (one.measuredObject = GetMeasuredObject(target));
            values.bounds = GetBounds(body, one.gameObjectTargetSettings.includeChildrens);
            screen = TransformUtills.CalculateScreenRectFromBound(body, World.Cameras, values.bounds, out values.outScreen);
        }
        TransformUtills.ScreenRectToLocalRectInRectangle(canvas.Rect, screen, null, out values.rect);
        // a target in the world only has a position on the screen when the camera sees it
        one.hasScreenPosition = one.rectTransform is null || values.rect.Size != Vector2.Zero && canvas.Rect.LocalBounds.Contains(values.rect.Centre);
    }

    /// <summary>Returns the size of a model relative to its position.</summary>
    static Box3 GetBounds(SceneObject body, bool withChildren) => body.Get<ModelView>() is { ModelName.Length: > 0 } model
        ? new(model.Model.Bounds.Min * body.LocalScale, model.Model.Bounds.Max * body.LocalScale) : TransformUtills.CalculateUnscaledBounds(body, withChildren);

    /// <summary>Returns the object to measure. A target without a model or collider is measured by its largest part.</summary>
    static SceneObject GetMeasuredObject(SceneObject target) => target.Get<ModelView>() is not null || target.Get<BoxCollider>() is not null ? target
        : target.GetAllInBranch<ModelView>().MaxBy(static part => part.Bounds.Size.Length())?.Object ?? target;

    protected override void OnLateStep()
    {
        if (shownTargets.Count == 0)
            return;
        // the same view has other screen positions after the window was resized
        var now = (World.Cameras.View, World.Ui.ScreenSize);
        var hasViewChanged = now != lastView;
        lastView = now;
        for (var index = shownTargets.Count - 1; index >= 0; index--)
        {
            var one = shownTargets[index];
            if (one.targetObject.IsDestroyed)
            {
                Release(one);
                requests.GetValueOrDefault(one.targetObjectsSettings)?.Targets.Remove(one);
                UpdateInputBlock();
                continue;
            }
            // a target that has just appeared is still being laid out in this frame, so its effects are shown in the next one
            var wasThere = one.hasScreenPosition;
            if (hasViewChanged && one.rectTransform is null || one.measuredPlacement != one.targetObject.PlacementVersion
                || one.wasActive != one.targetObject.ActiveInHierarchy)
            {
                Measure(one);
                one.targetValues.TriggerValueChange();
            }
            if (wasThere)
                UpdateVisibility(one);
        }
        ReturnToTargets();
    }

    /// <summary>Moves the camera back to targets that the player has scrolled out of view, once he no longer touches the screen.</summary>
    void ReturnToTargets()
    {
        var isLost = World.Input.Touches.Count == 0 && shownTargets.Exists(IsOutOfView);
        if (isLost && World.Time.Now - lastTimeInView <= SecondsOffScreen)
            return;
        lastTimeInView = World.Time.Now;
        if (isLost)
            foreach (var one in shownTargets.FindAll(IsOutOfView))
                one.gameObjectTargetSettings.target.MoveIntoView();
    }

    static bool IsOutOfView(EffectReferences one) => one is { hasEffects: true, targetValues.outScreen: true };

    // --- ending

    void Remove(TargetObjectsSettings settings)
    {
        if (!requests.Remove(settings, out var request))
            return;
        request.Wait?.Stop();
        HideLoadingScreen(request);
        foreach (var one in request.Targets)
            Release(one);
        foreach (var entry in settings.targetSettingsData)
            entry.target.Release();
        UpdateInputBlock();
        settings.callbackEndEffect?.Invoke();
    }

    void Release(EffectReferences one)
    {
        shownTargets.Remove(one);
        RemoveEffects(one);
        if (one.gameObjectTargetSettings.ignoreThisObjectComponent)
            InteractionManager.InstanceOrNull?.RemoveAllowedObject(one.targetObject);
        if (one.gameObjectTargetSettings.addOnlyClickableCityItems)
            foreach (var limit in tapFilters)
                limit.Remove(one.targetObject);
        TriggerSystem.ReleaseTriggers(one.triggers);
    }

    void RemoveEffects(EffectReferences one)
    {
        foreach (var effect in one.effects)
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
        one.effects = [];
    }

    /// <summary>Blocks input to everything else while a visible target asks for it. Only lifts a block that this controller has set.</summary>
    void UpdateInputBlock()
    {
        var isClosed = shownTargets.Exists(static one => one is { hasEffects: true, gameObjectTargetSettings.disableComponents: true });
        if (isClosed || hasBlockedInput)
            InteractionManager.InstanceOrNull?.SetEnableComponents(!isClosed);
        hasBlockedInput = isClosed;
    }
}
