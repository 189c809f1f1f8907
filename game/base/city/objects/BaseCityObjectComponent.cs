namespace Vantor;

/// <summary>A thing of the city, besides its buildings. It can be tapped when what answers the tap has been loaded.</summary>
public class BaseCityObjectComponent : Component
{
    const string INTERACTABLE_FORMAT_ADRESSABLE_ID = "interactable_{0}_city_obj";

    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;

    /// <summary>Can be tapped by a visitor too.</summary>
    public bool activeOnVisit;
    public BoxCollider? objCollider;

    /// <summary>Looks at the thing from near by.</summary>
    public VirtualCamera? objCamera;

    BaseInteractableCityObjView? interactableCityObjView { get => field.OrNone(); set; }

    public VirtualCamera? GetCamera() => objCamera;

    public void SetInteractableObject(CityInteractableObjectType type, bool activeOnVisit)
    {
        (cityInteractableObjectType, this.activeOnVisit) = (type, activeOnVisit);
        SetObjCollider(type != CityInteractableObjectType.NONE);
    }

    public void SetObjCollider(bool active) => objCollider?.Enabled = active;

    /// <summary>Loads what answers a tap. Without it the thing is only looked at.</summary>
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

    /// <summary>NONE while it can't be tapped.</summary>
    public virtual CityInteractableObjectType GetCityInteractableObjectType() =>
        interactableCityObjView is null ? CityInteractableObjectType.NONE : cityInteractableObjectType;

    /// <summary>A guided player has other things to do.</summary>
    public virtual void OnTapInteractableObj()
    {
        if (cityInteractableObjectType == CityInteractableObjectType.NONE || interactableCityObjView is not { } view || HelperCore.HasTutorial()
            || Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity && !activeOnVisit)
            return;
        view.OnInteractableObj();
    }
}
