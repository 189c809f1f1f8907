namespace Vantor.Helper;

public static partial class HelperCity
{
    /// <summary>
    /// Creates an object from the template with this address. Returns null if the template is missing or fails. The loaded asset is released when the object is
    /// destroyed.
    /// </summary>
    public static Task<SceneObject?> LoadModelAndAwait(string address, SceneObject parent) => World.Current.Assets.Instantiate(address, parent);
}
