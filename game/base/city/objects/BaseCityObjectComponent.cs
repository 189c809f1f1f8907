namespace Vantor;

/// <summary>An object of the city that isn't a building. It can be tapped if a tap handler exists for its type.</summary>
public class BaseCityObjectComponent : Component
{
    const string INTERACTABLE_FORMAT_ADRESSABLE_ID = "interactable_{0}_city_obj";

    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;

    /// <summary>Whether the object can also be tapped in visited cities.</summary>
    public bool activeOnVisit;
    public BoxCollider? objCollider;

    /// <summary>A close-up camera for the object.</summary>
    public VirtualCamera? objCamera;

    BaseInteractableCityObjView? interactableCityObjView { get => field.OrNull(); set; }

    public VirtualCamera? GetCamera() => objCamera;

    public void SetInteractableObject(CityInteractableObjectType type, bool activeOnVisit)
    {
        (cityInteractableObjectType, this.activeOnVisit) = (type, activeOnVisit);
        SetObjCollider(type != CityInteractableObjectType.NONE);
    }

    public void SetObjCollider(bool active) => objCollider?.Enabled = active;

    /// <summary>Loads the tap handler. If there is none, the object can't be tapped.</summary>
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

    /// <summary>Returns the type of the object, or NONE if it can't be tapped.</summary>
    public virtual CityInteractableObjectType GetCityInteractableObjectType() =>
        interactableCityObjView is null ? CityInteractableObjectType.NONE : cityInteractableObjectType;

    /// <summary>Passes a tap to the tap handler. During tutorials, taps are ignored.</summary>
    public virtual void OnTapInteractableObj()
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE || interactableCityObjView is not { } view || HelperCore.HasTutorial()
            || DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity && !activeOnVisit)
            return;
        view.OnInteractableObj();
    }
}
