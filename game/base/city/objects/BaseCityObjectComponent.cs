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

    public void SetObjCollider(bool active) => objCollider?.Enabled = active;

    /// <summary>Loads the component that handles taps on the object. If there is none for its type, the object ignores taps.</summary>
    public async Task SetActiveChecker(BaseCityObjController controller)
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE)
            return;

        var address = string.Format(INTERACTABLE_FORMAT_ADRESSABLE_ID, cityInteractableObjectType.ToString().ToLowerInvariant());
        var view = World.Assets.Exists(address) ? (await HelperCity.LoadModelAndAwait(address, Object))?.Get<BaseInteractableCityObjView>() : null;
        if (IsDestroyed)
            return;

        Object.Layer = (int)(view is null ? LayerType.DEFAULT : LayerType.INTERACTABLE_OBJ);
        if (view is null)
        {
            SetObjCollider(false);
            return;
        }

        interactableCityObjView = view;
        view.SetReferences(controller, this);
        controller.LoadedInteractableObject(view);
    }

    /// <summary>Returns the type of the object, or NONE if it doesn't react to taps.</summary>
    public virtual CityInteractableObjectType GetCityInteractableObjectType() =>
        interactableCityObjView is null ? CityInteractableObjectType.NONE : cityInteractableObjectType;

    /// <summary>Handles a tap on the object. Ignores it during a tutorial.</summary>
    public virtual void OnTapInteractableObj()
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE || interactableCityObjView is not { } view || HelperCore.HasTutorial()
            || GameData.Player.isVisitingCity && !activeOnVisit)
            return;
        view.OnInteractableObj();
    }
}
