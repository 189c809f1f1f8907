using Engine;
using Oskel.Events;
using Vantor.Events;
using Vantor.RuntimeData;

namespace Vantor.UI;

/// <summary>Shows the name that the player has given himself.</summary>
public class PlayerName : Component
{
    public Text text = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        listeners.Add<OnPlayerInfoIsChange>(change => text.Content = change.playerInfo.username);
        text.Content = Containers.Get<RuntimePlayerInfoScriptable>().Data.username;
    }

    protected override void OnDisabled() => listeners.RemoveAll();
}
