using Engine;
using Engine.Platform;

namespace Vantor.UI.Kit;

/// <summary>The interface's own small pictures, by name.</summary>
public static class Icons
{
    public static Picture? Get(string name) => null;
}
