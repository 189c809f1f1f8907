namespace Vantor;

/// <summary>Something besides the buildings that can be tapped in the city.</summary>
public abstract class BaseCityObjectComponent : Component
{
    /// <summary>NONE while it can't be tapped.</summary>
    public abstract CityInteractableObjectType GetCityInteractableObjectType();

    public abstract void OnTapInteractableObj();
}
