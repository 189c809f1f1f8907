namespace Vantor;

/// <summary>Handles taps on an object of the city.</summary>
public abstract class BaseInteractableCityObjView : Component
{
    protected BaseCityObjController cityObjController = null!;
    protected BaseCityObjectComponent cityObjectComponent = null!;

    public void SetReferences(BaseCityObjController controller, BaseCityObjectComponent component) =>
        (cityObjController, cityObjectComponent) = (controller, component);

    public abstract void OnInteractableObj();
}
