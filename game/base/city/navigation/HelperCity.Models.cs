namespace Vantor.Helper;

public static partial class HelperCity
{
    /// <summary>Builds the template at an address under a parent; none when it is missing or fails. The asset is given back with the object.</summary>
    public static Task<SceneObject?> LoadModelAndAwait(string address, SceneObject parent) => World.Current.Assets.Instantiate(address, parent);
}
