using static Vantor.UI.UILoadingScreen;

namespace Vantor.Effects;

/// <summary>Puts effects on targets as soon as these are there, keeps them in their places, and takes them away.</summary>
public partial class ObjectEffectsController : Component
{
    /// <summary>A request that waits for its targets or shows them.</summary>
    sealed class Request
    {
        public readonly List<EffectReferences> Targets = [];
        public Routine? Wait;
        public bool CoversScreen;
    }

    /// <summary>Seconds until the camera goes back to what has left the picture.</summary>
    const float Astray = 2;

    readonly ObjectPool<ObjectEffectBase> effects = new();
    readonly Dictionary<TargetObjectsSettings, Request> requests = [];
    readonly List<EffectReferences> all = [];
    readonly List<SceneObject> over = [];
    readonly ITapLimit[] tapLimits = Kinds.Make<ITapLimit>();
    readonly Listeners listeners = new();
    (View View, Vector2 Screen) seen;
    bool hasClosedGate;
    double lastInSight;

    public Canvas canvas = null!;
    public Surroundings surroundings = null!;

    /// <summary>Where effects stand unless their target says otherwise.</summary>
    public SceneObject content = null!;
    public FocusHighlightController focusHighlightController = null!;

    protected override void OnCreated() => listeners.Add<TriggerObjectEffect>(Show).Add<TriggerRemoveObjectEffect>(request => Remove(request.targetObjectsSettings));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // where nothing more is shown, nobody has done what it was about
        foreach (var request in requests.Keys.ToArray())
        {
            request.callbackEndEffect = null;
            Remove(request);
        }
    }

    /// <summary>The targets of a request that are shown.</summary>
    public IReadOnlyList<EffectReferences> GetTargets(TargetObjectsSettings request) => requests.GetValueOrDefault(request)?.Targets ?? [];

    /// <summary>Forgets an effect that is no more.</summary>
    public void DetachEffectFromPool(ObjectEffectBase objectEffect) => effects.Detach(objectEffect);

    // --- beginning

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
                if (entry.setLoadingReference && !request.CoversScreen)
                {
                    request.CoversScreen = true;
                    HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
                }
                yield return null;
            }
        Uncover(request);
        foreach (var entry in settings.targetSettingsData)
            if (entry.delayEnter > 0)
                CallLater(entry.delayEnter, () =>
                {
                    if (requests.GetValueOrDefault(settings) == request && !entry.IsWaitingTarget)
                        Create(settings, request, entry);
                });
            else
                Create(settings, request, entry);
        while (request.Targets.Count > 0 && request.Targets.TrueForAll(static one => !one.hasPlace))
            yield return null;
        effect.isShown = true;
    }

    static void Uncover(Request request)
    {
        if (request.CoversScreen)
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        request.CoversScreen = false;
    }

    void Create(TargetObjectsSettings settings, Request request, TargetObjectSettingsData entry)
    {
        if (entry.target.GetTarget() is not { } target)
            return;
        var one = new EffectReferences { targetObjectsSettings = settings, gameObjectTargetSettings = entry, targetObject = target, rectTransform = target.Rect };
        if (target.Rect is { } rect)
        {
            one.allRectTransforms = entry.includeChildrens ? [.. RectsOf(target)] : [rect];
            one.targetCanvas = entry.useParentCanvas ? OutermostCanvas(target) : canvas;
        }
        if (entry.ignoreThisObjectComponent)
            InteractionManager.Instance.AddAllowedObject(target);
        if (entry.addOnlyClickableCityItems)
            foreach (var limit in tapLimits)
                limit.Add(target);
        Measure(one);
        request.Targets.Add(one);
        all.Add(one);
        ShowWhereSeen(one);
        if (entry.hasTrigger)
        {
            one.triggers = [.. TriggerSystem.GetTriggers(entry.triggersSettings, new(this, target)).OfType<ITrigger>()];
            TriggerSystem.SetTriggers(one.triggers, () => Remove(settings));
        }
    }

    /// <summary>Nothing points at what isn't there yet or has gone, or lies behind something that is being read; then the gate is open, too.</summary>
    void ShowWhereSeen(EffectReferences one)
    {
        var isSeen = one.hasPlace && one.targetObject.ActiveInHierarchy && !IsBehindPopup(one.targetObject) && !IsBehindVeil(one);
        if (isSeen == one.isSeen)
            return;
        one.isSeen = isSeen;
        if (isSeen)
            SpawnEffects(one);
        else
            RemoveEffects(one);
        UpdateGate();
    }

    void SpawnEffects(EffectReferences one)
    {
        var parent = one.gameObjectTargetSettings.GetContent(one.targetObject) ?? content;
        one.effects = [.. one.gameObjectTargetSettings.effectSettings.Select(effect => Spawn(one, effect, parent)).OfType<ObjectEffectBase>()];
    }

    static bool IsBehindPopup(SceneObject target) => Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen && target.GetInParents<UIPopupsController>() is null;

    /// <summary>A card of a find or a house is no popup, but its veil lies over the rest of the page.</summary>
    bool IsBehindVeil(EffectReferences one)
    {
        World.Ui.Pointers.RaycastAll(ObjectEffectHelper.LocalToWorldPosition(canvas, one.targetValues.rect.Centre), over);
        foreach (var hit in over)
        {
            if (InteractionManager.IsPartOf(hit, one.targetObject) || InteractionManager.IsPartOf(one.targetObject, hit))
                return false;
            if (hit.Rect!.World.Size is var size && size.X >= World.Ui.ScreenSize.X && size.Y >= World.Ui.ScreenSize.Y
                && hit.Get<Graphic>() is { IsClear: false } && OutermostCanvas(hit)?.SortOrder < LastingSystems.SpotlightOrder)
                return true;
        }
        return false;
    }

    /// <summary>An effect that can't be shown leaves the others to their work.</summary>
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

    static IEnumerable<Rect> RectsOf(SceneObject at) =>
        at is { ActiveInHierarchy: true, Rect: { } rect } ? at.Children.SelectMany(RectsOf).Prepend(rect) : [];

    public static Canvas? OutermostCanvas(SceneObject target)
    {
        Canvas? outermost = null;
        for (var at = target; at is not null; at = at.Parent)
            outermost = at.Get<Canvas>() ?? outermost;
        return outermost;
    }

    // --- following

    void Measure(EffectReferences one)
    {
        var (values, target) = (one.targetValues, one.targetObject);
        (values.target, values.outScreen) = (target, false);
        (one.seenPlacement, one.wasActive) = (target.PlacementVersion, target.ActiveInHierarchy);
        Box2 screen;
        if (one.rectTransform is { } rect)
        {
            values.bounds = TransformUtills.CalculateUnscaledBounds(rect, one.allRectTransforms);
            screen = TransformUtills.RectTransformToScreenSpace(one.allRectTransforms, null);
        }
        else
        {
            var body = one.body.OrNone() ?? (one.body = BodyOf(target));
            values.bounds = BoxOf(body, one.gameObjectTargetSettings.includeChildrens);
            screen = TransformUtills.CalculateScreenRectFromBound(body, World.Cameras, values.bounds, out values.outScreen);
        }
        TransformUtills.ScreenRectToLocalRectInRectangle(canvas.Rect, screen, null, out values.rect);
        // the camera leads to what belongs to the world
        one.hasPlace = one.rectTransform is null || values.rect.Size != Vector2.Zero && canvas.Rect.Local.Contains(values.rect.Centre);
    }

    /// <summary>A model stands on its place, and not around it.</summary>
    static Box3 BoxOf(SceneObject body, bool withChildren) => body.Get<ModelView>() is { ModelName.Length: > 0 } model
        ? new(model.Model.Bounds.Min * body.LocalScale, model.Model.Bounds.Max * body.LocalScale) : TransformUtills.CalculateUnscaledBounds(body, withChildren);

    /// <summary>What has no shape of its own is seen by its largest part.</summary>
    static SceneObject BodyOf(SceneObject target) => target.Get<ModelView>() is not null || target.Get<BoxCollider>() is not null ? target
        : target.GetAllInBranch<ModelView>().MaxBy(static part => part.Bounds.Size.Length())?.Object ?? target;

    protected override void OnLateStep()
    {
        if (all.Count == 0)
            return;
        // a window of another size shows the same elsewhere
        var now = (World.Cameras.View, World.Ui.ScreenSize);
        var hasViewChanged = now != seen;
        seen = now;
        for (var index = all.Count - 1; index >= 0; index--)
        {
            var one = all[index];
            if (one.targetObject.IsDestroyed)
            {
                Release(one);
                requests.GetValueOrDefault(one.targetObjectsSettings)?.Targets.Remove(one);
                UpdateGate();
                continue;
            }
            // what has only just come into sight still gets its place in this step
            var wasThere = one.hasPlace;
            if (hasViewChanged && one.rectTransform is null || one.seenPlacement != one.targetObject.PlacementVersion || one.wasActive != one.targetObject.ActiveInHierarchy)
            {
                Measure(one);
                one.targetValues.TriggerValueChange();
            }
            if (wasThere)
                ShowWhereSeen(one);
        }
        LeadBack();
    }

    /// <summary>Whoever has scrolled away from what a lesson is about sees it again once he has let go.</summary>
    void LeadBack()
    {
        var isLost = World.Input.Touches.Count == 0 && all.Exists(IsOutOfPicture);
        if (isLost && World.Time.Now - lastInSight <= Astray)
            return;
        lastInSight = World.Time.Now;
        if (isLost)
            foreach (var one in all.FindAll(IsOutOfPicture))
                one.gameObjectTargetSettings.target.LeadBack();
    }

    static bool IsOutOfPicture(EffectReferences one) => one is { isSeen: true, targetValues.outScreen: true };

    // --- ending

    void Remove(TargetObjectsSettings settings)
    {
        if (!requests.Remove(settings, out var request))
            return;
        request.Wait?.Stop();
        Uncover(request);
        foreach (var one in request.Targets)
            Release(one);
        foreach (var entry in settings.targetSettingsData)
            entry.target.Release();
        UpdateGate();
        settings.callbackEndEffect?.Invoke();
    }

    void Release(EffectReferences one)
    {
        all.Remove(one);
        RemoveEffects(one);
        if (one.gameObjectTargetSettings.ignoreThisObjectComponent)
            InteractionManager.InstanceOrNone?.RemoveAllowedObject(one.targetObject);
        if (one.gameObjectTargetSettings.addOnlyClickableCityItems)
            foreach (var limit in tapLimits)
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

    /// <summary>Closed while any target wants nothing else to be touched. What somebody else has closed stays so.</summary>
    void UpdateGate()
    {
        var isClosed = all.Exists(static one => one is { isSeen: true, gameObjectTargetSettings.disableComponents: true });
        if (isClosed || hasClosedGate)
            InteractionManager.InstanceOrNone?.SetEnableComponents(!isClosed);
        hasClosedGate = isClosed;
    }
}
