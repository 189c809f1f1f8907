namespace Vantor.Utils;

/// <summary>Lives on when its scene goes.</summary>
public class FlagAsDontDestroy : Component
{
    protected override void OnCreated() => Object.KeepAcrossScenes();
}
