namespace Vantor;

/// <summary>
/// Controls a place in the city where an object appears and disappears, such as a car. Loads the object, lets it handle taps, and removes it.
/// </summary>
public class BaseCityObjController : Component
{
    const string FORMAT_OBJ_BASE_UNIQUE_ID = "{0}_{1}_{2}_";

    /// <summary>Whether <see cref="TriggerLoadObjCity"/> loads the object.</summary>
    public bool useTriggerLoadObj = true;
    public CityAdressableObjectType adressableObjectType;
    public PlayerCarPosition playerCarPosition;

    /// <summary>The address of the object's template, and the id that <see cref="TriggerLoadObjCity"/> uses for this place.</summary>
    public string cityObjectAdressableId = "", cityObjectUniqueId = "";

    /// <summary>Whether the object can also be tapped in visited cities.</summary>
    public bool activeOnVisit;
    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;
    public SceneObject? objParent;
    public float endFeedbackTime = 0.3f;
    public FeedbacksSystem? endFeedback;

    readonly Listeners listeners = new();
    Routine? endFeedbackRoutine;
    int loads;

    /// <summary>Called when the object and its tap handler have been loaded.</summary>
    public Action? OnLoadedObjEvent { get; set; }

    /// <summary>Called when the object has been removed.</summary>
    public Action? OnDoExitObjCompleteEvent { get; set; }

    protected SceneObject? obj { get => field.OrNull(); private set; }

    public bool IsLoadingObj { get; protected set; }

    public BaseInteractableCityObjView? interactableCityObjView { get => field.OrNull(); private set; }

    public bool HasInteractableView => interactableCityObjView is not null;

    protected override void OnEnabled() => listeners.Add<TriggerLoadObjCity>(load =>
    {
        if (useTriggerLoadObj && load.cityObjectId.Length > 0 && load.cityObjectId == cityObjectUniqueId)
            StartLoadObj();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    // --- loading

    public virtual void StartLoadObj()
    {
        IsLoadingObj = true;
        LoadObject().Forget();
    }

    protected virtual async Task LoadObject()
    {
        endFeedbackRoutine?.Stop();
        ResetCurrentObj();
        var load = ++loads;
        var address = adressableObjectType == CityAdressableObjectType.PLAYER_CAR ? HaulCarModels.SelectedCarAddress : cityObjectAdressableId;
        var loaded = address.Length == 0 ? null : await HelperCity.LoadModelAndAwait(address, objParent ?? Object);
        if (IsDestroyed || load != loads)
        {
            loaded?.Destroy();
            return;
        }
        obj = loaded;
        if (loaded?.Get<BaseCityObjectComponent>() is { } component)
        {
            component.SetInteractableObject(cityInteractableObjectType, activeOnVisit);
            await component.SetActiveChecker(this);
        }
        IsLoadingObj = false;
        if (!IsDestroyed && loaded is { IsDestroyed: false })
            OnLoadedObjEvent?.Invoke();
    }

    public virtual void LoadedInteractableObject(BaseInteractableCityObjView view) => interactableCityObjView = view;

    // --- removing

    public virtual void DoEndObj()
    {
        if (endFeedback is not { feedbacks.Count: > 0 } feedback || obj is null)
        {
            CompletedEndFeedback();
            return;
        }
        endFeedbackRoutine?.Stop();
        endFeedbackRoutine = StartRoutine(End());

        IEnumerator End()
        {
            feedback.PlayFeedbacks();
            yield return new WaitSeconds(endFeedbackTime);
            CompletedEndFeedback();
        }
    }

    protected virtual void CompletedEndFeedback()
    {
        ResetCurrentObj();
        OnDoExitObjCompleteEvent?.Invoke();
    }

    /// <summary>Removes the object at once, without effects.</summary>
    public virtual void ResetCurrentObj()
    {
        obj?.Destroy();
        (obj, interactableCityObjView) = (null, null);
    }

    // --- settings

    /// <summary>Sets the address of the object's template.</summary>
    public void SetInstantiableObjectId(string address)
    {
        cityObjectAdressableId = address;
        if (adressableObjectType == CityAdressableObjectType.INSTANTIABLE_OBJ)
            ResetInstantiableObject();
    }

    /// <summary>Creates a new id for this place, different from those of other places that load the same object.</summary>
    public void ResetInstantiableObject()
    {
        var id = string.Format(FORMAT_OBJ_BASE_UNIQUE_ID, adressableObjectType, cityObjectAdressableId, cityInteractableObjectType).ToLowerInvariant();
        cityObjectUniqueId = "";
        cityObjectUniqueId = id + (1 + World.Scenes.FindAll<BaseCityObjController>().Count(one => one.cityObjectUniqueId.Contains(id)));
    }

    public void ResetPlayerCarPosition()
    {
        playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
        cityObjectUniqueId = HelperCity.GetPlayerCarAnimationPosition(playerCarPosition);
        cityObjectAdressableId = CityAdressableObjectType.PLAYER_CAR.ToString();
    }

    public BaseCityObjectComponent? GetBaseCityObject() => obj?.Get<BaseCityObjectComponent>();
}
