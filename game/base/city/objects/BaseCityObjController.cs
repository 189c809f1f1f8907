namespace Vantor;

/// <summary>
/// Controls one place in the city where an object appears for a time, such as a gift. Loads the object, makes it react to taps, and removes it.
/// </summary>
public class BaseCityObjController : Component
{
    const string FORMAT_OBJ_BASE_UNIQUE_ID = "{0}_{1}_{2}_";

    /// <summary>Whether the event <see cref="TriggerLoadObjCity"/> makes the object appear.</summary>
    public bool useTriggerLoadObj = true;
    public CityAdressableObjectType adressableObjectType;
    public PlayerCarPosition playerCarPosition;

    /// <summary>The asset address of the object that appears here.</summary>
    public string cityObjectAdressableId = "";

    /// <summary>The id of this place in the city. When the event <see cref="TriggerLoadObjCity"/> is sent with this id, an object appears here.</summary>
    public string cityObjectUniqueId = "";

    /// <summary>Whether the object also reacts to taps in the cities of other players.</summary>
    public bool activeOnVisit;
    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;
    public SceneObject? objParent;
    public float endFeedbackTime = 0.3f;
    public FeedbacksSystem? endFeedback;

    readonly Listeners listeners = new();
    Routine? endFeedbackRoutine;

    /// <summary>The number of objects that have been requested. If it changes while an object is being loaded, this object is no longer needed.</summary>
    int loadCount;

    /// <summary>Called when the object has appeared and reacts to taps.</summary>
    public Action? OnLoadedObjEvent { get; set; }

    /// <summary>Called when the object has disappeared.</summary>
    public Action? OnDoExitObjCompleteEvent { get; set; }

    protected SceneObject? obj { get => field.NullIfDestroyed(); private set; }

    public bool IsLoadingObj { get; protected set; }

    public BaseInteractableCityObjView? interactableCityObjView { get => field.NullIfDestroyed(); private set; }

    public bool HasInteractableView => interactableCityObjView is not null;

    protected override void OnEnabled() => listeners.Add<TriggerLoadObjCity>(load =>
    {
        if (useTriggerLoadObj && load.cityObjectId.Length > 0 && load.cityObjectId == cityObjectUniqueId)
            StartLoadObj();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    // --- loading

    /// <summary>Makes the object appear. Overrides can let it appear later or in another way; they set <see cref="IsLoadingObj"/> at once.</summary>
    public virtual void StartLoadObj()
    {
        IsLoadingObj = true;
        LoadObject().Forget();
    }

    /// <summary>Replaces the current object with a new one, which the player can tap. There is no object afterwards if the new one can't be loaded.</summary>
    protected virtual async Task LoadObject()
    {
        endFeedbackRoutine?.Stop();
        ResetCurrentObj();

        var loadId = ++loadCount;
        var newObject = await LoadModel();

        // another object may have been requested meanwhile
        var isOutdated = IsDestroyed || loadId != loadCount;
        if (isOutdated)
        {
            newObject?.Destroy();
            return;
        }

        obj = newObject;
        if (newObject?.Get<BaseCityObjectComponent>() is { } component)
            await LoadTapHandler(component);
        IsLoadingObj = false;

        // the object may have been removed while its tap handler was loaded
        var isObjectReady = !IsDestroyed && newObject is { IsDestroyed: false };
        if (isObjectReady)
            OnLoadedObjEvent?.Invoke();
    }

    /// <summary>Lets the player tap the object, if there is a tap handler for this type of object.</summary>
    Task LoadTapHandler(BaseCityObjectComponent component)
    {
        component.SetInteractableObject(cityInteractableObjectType, activeOnVisit);
        return component.SetActiveChecker(this);
    }

    async Task<SceneObject?> LoadModel()
    {
        var isPlayerCar = adressableObjectType == CityAdressableObjectType.PLAYER_CAR;
        var address = isPlayerCar ? HaulCarModels.SelectedCarAssetAddress : cityObjectAdressableId;
        return address.Length == 0 ? null : await HelperCity.LoadModelAndAwait(address, objParent ?? Object);
    }

    /// <summary>Called by the object when its tap handler has been loaded.</summary>
    public virtual void LoadedInteractableObject(BaseInteractableCityObjView view) => interactableCityObjView = view;

    // --- removing

    /// <summary>Removes the object. If there is an effect for its disappearance, the object shrinks meanwhile.</summary>
    public virtual void DoEndObj()
    {
        var hasEffect = endFeedback is { feedbacks.Count: > 0 };
        if (obj is null || !hasEffect)
        {
            RemoveObject();
            return;
        }

        endFeedbackRoutine?.Stop();
        endFeedbackRoutine = StartRoutine(PlayEffectAndRemoveObject());
    }

    IEnumerator PlayEffectAndRemoveObject()
    {
        endFeedback!.PlayFeedbacks();
        obj?.TweenScale(obj.LocalScale * 0.1f, endFeedbackTime, Ease.QuadIn);
        yield return new WaitSeconds(endFeedbackTime);
        RemoveObject();
    }

    void RemoveObject() => CompletedEndFeedback();

    /// <summary>Removes the object and reports that it has disappeared.</summary>
    protected virtual void CompletedEndFeedback()
    {
        ResetCurrentObj();
        OnDoExitObjCompleteEvent?.Invoke();
    }

    /// <summary>Removes the object at once, without playing an effect.</summary>
    public virtual void ResetCurrentObj()
    {
        obj?.Destroy();
        obj = null;
        interactableCityObjView = null;
    }

    // --- settings

    /// <summary>Sets the asset address of the object that appears here.</summary>
    public void SetInstantiableObjectId(string address)
    {
        cityObjectAdressableId = address;
        if (adressableObjectType == CityAdressableObjectType.INSTANTIABLE_OBJ)
            ResetInstantiableObject();
    }

    /// <summary>Gives this place a new id. The id ends with a number, because several places can have the same kind of object.</summary>
    public void ResetInstantiableObject()
    {
        var idPrefix = string.Format(FORMAT_OBJ_BASE_UNIQUE_ID, adressableObjectType, cityObjectAdressableId, cityInteractableObjectType).ToLowerInvariant();
        var otherPlaces = World.Scenes.FindAll<BaseCityObjController>().Where(place => place != this);
        var sameKindCount = otherPlaces.Count(place => place.cityObjectUniqueId.Contains(idPrefix));
        cityObjectUniqueId = $"{idPrefix}{sameKindCount + 1}";
    }

    /// <summary>Makes this the place where the player's haul car appears after an auction.</summary>
    public void ResetPlayerCarPosition()
    {
        playerCarPosition = PlayerCarPosition.AFTER_AUCTION;
        cityObjectUniqueId = HelperCity.GetPlayerCarAnimationPosition(playerCarPosition);
        cityObjectAdressableId = CityAdressableObjectType.PLAYER_CAR.ToString();
    }

    public BaseCityObjectComponent? GetBaseCityObject() => obj?.Get<BaseCityObjectComponent>();
}
