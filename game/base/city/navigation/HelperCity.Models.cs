namespace Vantor.Helper;

public static partial class HelperCity
{
    /// <summary>
    /// Creates the object that is registered under this asset address. Returns null if there is none or if loading fails. Unloads the asset when the object is
    /// destroyed.
    /// </summary>
    public static Task<SceneObject?> LoadModelAndAwait(string address, SceneObject parent) => World.Current.Assets.Instantiate(address, parent);
}
