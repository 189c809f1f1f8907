namespace Vantor;

/// <summary>An object in the city that isn't a building, such as a gift. The player can tap it if its type has a tap handler.</summary>
public class BaseCityObjectComponent : Component
{
    const string INTERACTABLE_FORMAT_ADRESSABLE_ID = "interactable_{0}_city_obj";

    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;

    /// <summary>Whether the object also reacts to taps in the cities of other players.</summary>
    public bool activeOnVisit;
    public BoxCollider? objCollider;

    /// <summary>The close-up camera of the object; null if it has none.</summary>
    public VirtualCamera? objCamera;

    BaseInteractableCityObjView? interactableCityObjView { get => field.NullIfDestroyed(); set; }

    public VirtualCamera? GetCamera() => objCamera;

    public void SetInteractableObject(CityInteractableObjectType type, bool activeOnVisit)
    {
        cityInteractableObjectType = type;
        this.activeOnVisit = activeOnVisit;
        SetObjCollider(type != CityInteractableObjectType.NONE);
    }

    /// <summary>Sets whether the player can tap the object.</summary>
    public void SetObjCollider(bool active) => objCollider?.Enabled = active;

    /// <summary>Loads the component that handles taps on the object. If there is none for its type, the object ignores taps.</summary>
    public async Task SetActiveChecker(BaseCityObjController controller)
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE)
            return;

        var tapHandler = await LoadTapHandler();
        if (IsDestroyed)
            return;

        if (tapHandler is null)
            IgnoreTaps();
        else
            UseTapHandler(tapHandler, controller);
    }

    /// <summary>Lets taps on the object reach what is behind it.</summary>
    void IgnoreTaps()
    {
        Object.Layer = (int)LayerType.DEFAULT;
        SetObjCollider(false);
    }

    void UseTapHandler(BaseInteractableCityObjView tapHandler, BaseCityObjController controller)
    {
        Object.Layer = (int)LayerType.INTERACTABLE_OBJ;
        interactableCityObjView = tapHandler;
        tapHandler.SetReferences(controller, this);
        controller.LoadedInteractableObject(tapHandler);
    }

    /// <summary>Returns the tap handler for this type of object, or null if there is none.</summary>
    async Task<BaseInteractableCityObjView?> LoadTapHandler()
    {
        var address = string.Format(INTERACTABLE_FORMAT_ADRESSABLE_ID, cityInteractableObjectType.ToString().ToLowerInvariant());
        if (!World.Assets.Exists(address))
            return null;

        var handlerObject = await HelperCity.LoadModelAndAwait(address, Object);
        return handlerObject?.Get<BaseInteractableCityObjView>();
    }

    /// <summary>Returns the type of the object, or NONE if it doesn't react to taps. Objects that handle taps themselves return another type.</summary>
    public virtual CityInteractableObjectType GetCityInteractableObjectType() =>
        interactableCityObjView is null ? CityInteractableObjectType.NONE : cityInteractableObjectType;

    /// <summary>
    /// Called when the player taps the object. Passes the tap to the object's tap handler, except during a tutorial. Objects that handle taps themselves
    /// override this method.
    /// </summary>
    public virtual void OnTapInteractableObj()
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE || HelperCore.HasTutorial())
            return;

        var reactsInThisCity = activeOnVisit || !GameData.Player.isVisitingCity;
        if (reactsInThisCity && interactableCityObjView is { } tapHandler)
            tapHandler.OnInteractableObj();
    }
}
