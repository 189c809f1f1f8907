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

    /// <summary>The objects of all requests at which effects point. The effects themselves may be hidden for a moment.</summary>
    readonly List<EffectReferences> shownTargets = [];

    /// <summary>Only used in <see cref="IsBehindOverlay"/>. This list is kept, so that no new one is needed in each frame.</summary>
    readonly List<SceneObject> hitObjects = [];
    readonly ITapFilter[] tapFilters = ImplementationFinder.CreateAll<ITapFilter>();
    readonly Listeners listeners = new();
    (CameraView View, Vector2 Screen) lastView;
    bool hasBlockedInput;

    /// <summary>The game time in seconds since when an object is out of view. It begins again after the camera was moved back.</summary>
    double outOfViewStart;

    public Canvas canvas = null!;
    public OverlapCostCalculator overlapCosts = null!;

    /// <summary>The default parent of the effects.</summary>
    public SceneObject content = null!;
    public FocusHighlightController focusHighlightController = null!;

    protected override void OnCreated() =>
        listeners.Add<TriggerObjectEffect>(StartRequest).Add<TriggerRemoveObjectEffect>(request => EndRequest(request.targetObjectsSettings));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();

        // end all requests without calling their callbacks, because the player hasn't done what the effects ask for
        foreach (var settings in requests.Keys.ToArray())
        {
            settings.callbackEndEffect = null;
            EndRequest(settings);
        }
    }

    /// <summary>Returns the objects that were found for a request. The effects of the request, such as arrows, point the player at them.</summary>
    public IReadOnlyList<EffectReferences> GetRequestTargets(TargetObjectsSettings request) => requests.GetValueOrDefault(request)?.Targets ?? [];

    /// <summary>Stops tracking an effect that has been destroyed, so that it isn't returned to its pool.</summary>
    public void DetachEffectFromPool(ObjectEffectBase objectEffect) => effects.Detach(objectEffect);

    // --- starting

    /// <summary>Begins to show the effects of an event. They appear as soon as the objects at which they point are found.</summary>
    void StartRequest(TriggerObjectEffect trigger)
    {
        var settings = trigger.targetObjectsSettings;
        if (requests.ContainsKey(settings))
        {
            VtrLogger.LogException("These effects are shown already");
            return;
        }

        var request = new Request(settings);
        requests.Add(settings, request);

        // called by EndRequest
        settings.callbackEndEffect = trigger.OnEndEffect;
        request.WaitRoutine = StartRoutine(ShowWhenTargetsAreFound(trigger, request));
    }

    /// <summary>Waits until all objects of a request are found, and then shows the effects that point at them.</summary>
    IEnumerator ShowWhenTargetsAreFound(TriggerObjectEffect trigger, Request request)
    {
        yield return WaitForTargets(request);
        foreach (var entry in request.Settings.targetSettingsData)
            AddTargetAfterDelay(request, entry);

        // interface elements can still be outside the screen, for example in a page that moves in
        while (AreAllTargetsOffScreen(request))
            yield return null;

        // the sender of the event reads this
        trigger.isShown = true;
    }

    /// <summary>Waits for one object of a request after the other. Meanwhile, blocks all input if the settings of the missing object require it.</summary>
    static IEnumerator WaitForTargets(Request request)
    {
        foreach (var entry in request.Settings.targetSettingsData)
            while (entry.IsWaitingTarget)
            {
                var blocksInput = entry.setLoadingReference;
                if (blocksInput)
                    ShowLoadingScreen(request);
                yield return null;
            }

        HideLoadingScreen(request);
    }

    void AddTargetAfterDelay(Request request, TargetObjectSettingsData entry)
    {
        if (entry.delayEnter > 0)
            CallLater(entry.delayEnter, () => AddTargetIfStillNeeded(request, entry));
        else
            AddTarget(request, entry);
    }

    /// <summary>Returns whether the objects of a request were found, but effects can't point at any of them yet.</summary>
    static bool AreAllTargetsOffScreen(Request request) =>
        request.Targets.Count > 0 && request.Targets.TrueForAll(static target => !target.canShowEffects);

    /// <summary>Shows the invisible loading screen, which blocks all input until the objects of the request are found.</summary>
    static void ShowLoadingScreen(Request request)
    {
        if (request.HasLoadingScreen)
            return;

        request.HasLoadingScreen = true;
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
    }

    static void HideLoadingScreen(Request request)
    {
        if (request.HasLoadingScreen)
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        request.HasLoadingScreen = false;
    }

    /// <summary>Called after a delay, in which the request may have ended or its object may have disappeared.</summary>
    void AddTargetIfStillNeeded(Request request, TargetObjectSettingsData entry)
    {
        var isRequestRunning = requests.GetValueOrDefault(request.Settings) == request;
        if (isRequestRunning && !entry.IsWaitingTarget)
            AddTarget(request, entry);
    }

    /// <summary>Starts to point at one object of a request. Does nothing if the object doesn't exist.</summary>
    void AddTarget(Request request, TargetObjectSettingsData entry)
    {
        var target = entry.target.GetTarget();
        if (target is null)
            return;

        AllowTaps(entry, target);
        var shownTarget = CreateTargetReferences(request, entry, target);
        MeasureTarget(shownTarget);
        request.Targets.Add(shownTarget);

        // this list contains the objects of all requests
        shownTargets.Add(shownTarget);
        UpdateVisibility(shownTarget);

        if (entry.hasTrigger)
            EndWhenTriggered(request, shownTarget);
    }

    /// <summary>Ends the request when one of the object's triggers fires, for example because the player has tapped the object.</summary>
    void EndWhenTriggered(Request request, EffectReferences shownTarget)
    {
        var settings = shownTarget.gameObjectTargetSettings.triggersSettings;
        var triggers = TriggerSystem.GetTriggers(settings, new(this, shownTarget.targetObject));
        shownTarget.triggers = [.. triggers.OfType<ITrigger>()];
        TriggerSystem.SetTriggers(shownTarget.triggers, callback: () => EndRequest(request.Settings));
    }

    /// <summary>Creates the data with which effects follow an object. The object isn't measured yet.</summary>
    EffectReferences CreateTargetReferences(Request request, TargetObjectSettingsData settingsOfTarget, SceneObject target)
    {
        var shownTarget = new EffectReferences
        {
            targetObjectsSettings = request.Settings,
            gameObjectTargetSettings = settingsOfTarget,
            targetObject = target,
            rectTransform = target.Rect,
            targetValues = { target = target },
        };

        var isInterfaceElement = target.Rect is not null;
        if (isInterfaceElement)
            AddInterfaceReferences(shownTarget);
        return shownTarget;
    }

    /// <summary>Stores the rectangles from which the size of an interface element is measured, and the canvas on which it is shown.</summary>
    void AddInterfaceReferences(EffectReferences shownTarget)
    {
        var settings = shownTarget.gameObjectTargetSettings;
        var element = shownTarget.targetObject;
        shownTarget.allRectTransforms = settings.includeChildrens ? [.. GetRectsInBranch(element)] : [element.Rect!];
        shownTarget.targetCanvas = settings.useParentCanvas ? FindOutermostCanvas(element) : canvas;
    }

    /// <summary>Lets the player tap the object, even if taps on other objects are blocked. <see cref="StopAllowingTaps"/> undoes this.</summary>
    void AllowTaps(TargetObjectSettingsData entry, SceneObject target)
    {
        if (entry.ignoreThisObjectComponent)
            InteractionManager.Instance.AddAllowedObject(target);
        if (entry.addOnlyClickableCityItems)
            foreach (var filter in tapFilters)
                filter.AddAllowedTarget(target);
    }

    void StopAllowingTaps(TargetObjectSettingsData entry, SceneObject target)
    {
        if (entry.ignoreThisObjectComponent)
            InteractionManager.InstanceOrNull?.RemoveAllowedObject(target);
        if (entry.addOnlyClickableCityItems)
            foreach (var filter in tapFilters)
                filter.RemoveAllowedTarget(target);
    }

    /// <summary>Shows the effects that point at an object while this object is visible, and removes them while it is missing or covered by a popup.</summary>
    void UpdateVisibility(EffectReferences shownTarget)
    {
        var target = shownTarget.targetObject;
        var isOnPage = shownTarget.canShowEffects && target.IsActiveInHierarchy;
        var isVisible = isOnPage && !IsBehindPopup(target) && !IsBehindOverlay(shownTarget);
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
        var settings = shownTarget.gameObjectTargetSettings;
        var configuredParent = settings.GetContent(shownTarget.targetObject);
        var parent = configuredParent ?? content;
        var spawnedEffects = settings.effectSettings.Select(effect => SpawnEffect(shownTarget, effect, parent));

        // leave out effects that couldn't be created
        shownTarget.effects = [.. spawnedEffects.OfType<ObjectEffectBase>()];
    }

    /// <summary>Returns whether a popup is open, and the object isn't part of a popup itself.</summary>
    static bool IsBehindPopup(SceneObject target) =>
        GameData.Pages.HasPopupOpen && target.GetInParents<UIPopupsController>() is null;

    /// <summary>Returns whether an overlay as large as the screen, such as the view with an item's details, covers the object at which effects point.</summary>
    bool IsBehindOverlay(EffectReferences shownTarget)
    {
        // find all elements at the centre of the object, the topmost first
        var centre = canvas.ConvertToScreen(shownTarget.targetValues.rect.Centre);
        World.Ui.Input.FindElementsAt(centre, hitObjects);
        foreach (var hit in hitObjects)
        {
            if (ObjectEffectHelper.BelongTogether(hit, shownTarget.targetObject))
                return false;
            if (IsOverlay(hit))
                return true;
        }

        return false;
    }

    /// <summary>Returns whether a visible element is as large as the screen. The dark area around a spotlight doesn't count.</summary>
    bool IsOverlay(SceneObject element)
    {
        var size = element.Rect!.WorldBounds.Size;
        var screenSize = World.Ui.ScreenSizeInPixels;
        var coversScreen = size.X >= screenSize.X && size.Y >= screenSize.Y;
        return coversScreen && element.Get<Graphic>() is { IsInvisible: false }
            && FindOutermostCanvas(element)?.SortOrder < PersistentSystems.SpotlightSortOrder;
    }

    /// <summary>Creates an effect that points at an object. Returns null if this fails, so that the other effects are still shown.</summary>
    ObjectEffectBase? SpawnEffect(EffectReferences target, EffectSettingsBase settings, SceneObject parent)
    {
        var effect = effects.Spawn(settings.GetObjectEffect(), parent);
        try
        {
            effect.Initialize(this, target, settings);

            // a new effect is drawn in front of the others, and the first sibling behind them
            var isDrawnInFront = target.gameObjectTargetSettings.setAsLastSibling;
            if (!isDrawnInFront)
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

    /// <summary>Returns the rectangles of an element and of everything in it that is active.</summary>
    static IEnumerable<AnchoredRect> GetRectsInBranch(SceneObject element)
    {
        if (!element.IsActiveInHierarchy || element.Rect is null)
            return [];

        return element.Children.SelectMany(GetRectsInBranch).Prepend(element.Rect);
    }

    /// <summary>Returns the canvas that determines whether an element lies in front of others. Null for objects of the 3D world.</summary>
    public static Canvas? FindOutermostCanvas(SceneObject target)
    {
        Canvas? outermost = null;
        for (var element = target; element is not null; element = element.Parent)
            outermost = element.Get<Canvas>() ?? outermost;
        return outermost;
    }

    // --- following the targets

    /// <summary>Stores where an object is now, how large it is, and whether effects can point at it. Doesn't inform its effects.</summary>
    void MeasureTarget(EffectReferences shownTarget)
    {
        // HasMoved compares these values with the current ones
        shownTarget.measuredPlacementChangeCount = shownTarget.targetObject.PlacementChangeCount;
        shownTarget.wasActive = shownTarget.targetObject.IsActiveInHierarchy;

        var isInWorld = shownTarget.rectTransform is null;
        var areaOnScreen = isInWorld ? MeasureWorldObject(shownTarget) : MeasureInterfaceElement(shownTarget);
        var areaOnCanvas = ConvertToCanvas(areaOnScreen);
        shownTarget.targetValues.rect = areaOnCanvas;

        // an interface element must be on the screen, but the camera can move to an object of the 3D world
        shownTarget.canShowEffects = isInWorld || IsOnCanvas(areaOnCanvas);
    }

    /// <summary>Converts an area of the screen, in pixels, to the coordinates of the canvas that shows the effects.</summary>
    Box2 ConvertToCanvas(Box2 areaOnScreen)
    {
        // no camera, because the canvas isn't part of the 3D world
        TransformUtills.ScreenRectToLocalRectInRectangle(canvas.Rect, areaOnScreen, camera: null, out var areaOnCanvas);
        return areaOnCanvas;
    }

    bool IsOnCanvas(Box2 area) => area.Size != Vector2.Zero && canvas.Rect.LocalBounds.Contains(area.Centre);

    /// <summary>Returns whether an object may have another position on the screen than when it was last measured.</summary>
    static bool HasMoved(EffectReferences shownTarget, bool hasViewChanged)
    {
        var target = shownTarget.targetObject;
        var isInWorld = shownTarget.rectTransform is null;
        if (isInWorld && hasViewChanged)
            return true;

        return shownTarget.measuredPlacementChangeCount != target.PlacementChangeCount || shownTarget.wasActive != target.IsActiveInHierarchy;
    }

    /// <summary>Stores the size of an interface element, and returns its area on the screen in pixels.</summary>
    static Box2 MeasureInterfaceElement(EffectReferences shownTarget)
    {
        var values = shownTarget.targetValues;
        values.outScreen = false;
        values.bounds = TransformUtills.CalculateUnscaledBounds(shownTarget.rectTransform!, shownTarget.allRectTransforms);
        return TransformUtills.RectTransformToScreenSpace(shownTarget.allRectTransforms, null);
    }

    /// <summary>Stores the size of an object in the 3D world, and whether it is out of view. Returns its area on the screen in pixels.</summary>
    Box2 MeasureWorldObject(EffectReferences shownTarget)
    {
        // the part that is measured is only searched for once
        var measuredPart = shownTarget.measuredObject.NullIfDestroyed() ?? GetMeasuredObject(shownTarget.targetObject);
        shownTarget.measuredObject = measuredPart;

        var bounds = GetRelativeBounds(measuredPart, shownTarget.gameObjectTargetSettings.includeChildrens);
        var areaOnScreen = TransformUtills.CalculateScreenRectFromBound(measuredPart, World.Cameras, bounds, out var isOutOfView);
        shownTarget.targetValues.bounds = bounds;
        shownTarget.targetValues.outScreen = isOutOfView;
        return areaOnScreen;
    }

    /// <summary>Returns the bounds of an object, relative to its position.</summary>
    static Box3 GetRelativeBounds(SceneObject body, bool withChildren)
    {
        if (body.Get<ModelView>() is not { ModelName.Length: > 0 } modelView)
            return TransformUtills.CalculateUnscaledBounds(body, withChildren);

        var modelBounds = modelView.Model.Bounds;
        return new(modelBounds.Min * body.LocalScale, modelBounds.Max * body.LocalScale);
    }

    /// <summary>
    /// Returns the part of a 3D object that determines its position and size: the object itself, or its largest part if it has no model or collider of its own.
    /// </summary>
    static SceneObject GetMeasuredObject(SceneObject target)
    {
        var hasOwnSize = target.Get<ModelView>() is not null || target.Get<BoxCollider>() is not null;
        if (hasOwnSize)
            return target;

        var largestPart = target.GetAllInBranch<ModelView>().MaxBy(static part => part.WorldBounds.Size.Length());
        return largestPart?.Object ?? target;
    }

    protected override void OnLateStep()
    {
        if (shownTargets.Count == 0)
            return;

        // objects in the 3D world change their positions on the screen when the camera moves or the window is resized
        var currentView = (World.Cameras.CurrentView, World.Ui.ScreenSizeInPixels);
        var hasViewChanged = currentView != lastView;
        lastView = currentView;

        // go backwards, because destroyed objects are removed from the list
        for (var index = shownTargets.Count - 1; index >= 0; index--)
        {
            var shownTarget = shownTargets[index];
            if (shownTarget.targetObject.IsDestroyed)
                RemoveDestroyedTarget(shownTarget);
            else
                UpdateTarget(shownTarget, hasViewChanged);
        }

        MoveTargetsIntoView();
    }

    void RemoveDestroyedTarget(EffectReferences shownTarget)
    {
        ReleaseTarget(shownTarget);
        requests.GetValueOrDefault(shownTarget.targetObjectsSettings)?.Targets.Remove(shownTarget);
        UpdateInputBlock();
    }

    /// <summary>Moves the effects if their object has moved, and shows or hides them together with this object.</summary>
    void UpdateTarget(EffectReferences shownTarget, bool hasViewChanged)
    {
        var couldShowEffects = shownTarget.canShowEffects;
        if (HasMoved(shownTarget, hasViewChanged))
        {
            // this also updates canShowEffects
            MeasureTarget(shownTarget);
            shownTarget.targetValues.TriggerValueChange();
        }

        // the layout of an object that has just appeared isn't complete yet, so its effects begin in the next frame
        var hasJustAppeared = shownTarget.canShowEffects && !couldShowEffects;
        if (!hasJustAppeared)
            UpdateVisibility(shownTarget);
    }

    /// <summary>
    /// Moves the camera back to objects at which effects point, if they have been out of view for some time. Waits while the player touches the screen.
    /// </summary>
    void MoveTargetsIntoView()
    {
        var now = World.Time.ScaledSeconds;
        var isPlayerTouchingScreen = World.Input.Touches.Count > 0;
        if (isPlayerTouchingScreen || !shownTargets.Exists(IsOutOfView))
        {
            outOfViewStart = now;
            return;
        }

        var secondsOutOfView = now - outOfViewStart;
        if (secondsOutOfView <= MaxSecondsOutOfView)
            return;

        // wait for the same time before the next attempt
        outOfViewStart = now;
        foreach (var shownTarget in shownTargets.FindAll(IsOutOfView))
            shownTarget.gameObjectTargetSettings.target.MoveIntoView();
    }

    static bool IsOutOfView(EffectReferences shownTarget) => shownTarget is { hasVisibleEffects: true, targetValues.outScreen: true };

    // --- ending

    /// <summary>Removes the effects of a request, and calls its callback. Does nothing if the request has already ended.</summary>
    void EndRequest(TargetObjectsSettings settings)
    {
        if (!requests.Remove(settings, out var request))
            return;

        request.WaitRoutine?.Stop();
        HideLoadingScreen(request);
        foreach (var shownTarget in request.Targets)
            ReleaseTarget(shownTarget);

        // the search for an object can have changed the game, for example opened a drawer, and undoes this now
        foreach (var entry in settings.targetSettingsData)
            entry.target.Release();

        UpdateInputBlock();
        settings.callbackEndEffect?.Invoke();
    }

    /// <summary>Removes the effects that point at an object, and undoes everything that <see cref="AddTarget"/> has changed for it.</summary>
    void ReleaseTarget(EffectReferences shownTarget)
    {
        shownTargets.Remove(shownTarget);
        RemoveEffects(shownTarget);
        StopAllowingTaps(shownTarget.gameObjectTargetSettings, shownTarget.targetObject);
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
                // don't return a faulty effect to its pool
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

    /// <summary>A request to show the effects in some settings. It exists until the effects have ended.</summary>
    sealed class Request(TargetObjectsSettings settings)
    {
        public readonly TargetObjectsSettings Settings = settings;
        public readonly List<EffectReferences> Targets = [];
        public Routine? WaitRoutine;
        public bool HasLoadingScreen;
    }
}
