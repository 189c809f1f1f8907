namespace Vantor;

/// <summary>Base class of components that handle taps on an object in the city, such as a gift.</summary>
public abstract class BaseInteractableCityObjView : Component
{
    protected BaseCityObjController cityObjController = null!;
    protected BaseCityObjectComponent cityObjectComponent = null!;

    public void SetReferences(BaseCityObjController controller, BaseCityObjectComponent component)
    {
        cityObjController = controller;
        cityObjectComponent = component;
    }

    /// <summary>Called when the player taps the object, unless a tutorial is running.</summary>
    public abstract void OnInteractableObj();
}
