namespace Vantor.Utils;

/// <summary>Keeps an object when its scene is unloaded.</summary>
public class FlagAsDontDestroy : Component
{
    protected override void OnCreated() => Object.KeepAcrossScenes();
}
