namespace Vantor;

/// <summary>Base class of components that handle taps on an object in the city, such as a gift.</summary>
public abstract class BaseInteractableCityObjView : Component
{
    protected BaseCityObjController cityObjController = null!;
    protected BaseCityObjectComponent cityObjectComponent = null!;

    public void SetReferences(BaseCityObjController controller, BaseCityObjectComponent component) =>
        (cityObjController, cityObjectComponent) = (controller, component);

    public abstract void OnInteractableObj();
}
