namespace Vantor.UI;

/// <summary>Shows the name that the player has given himself, or a stranger's.</summary>
public class PlayerName : Component
{
    public Text text = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        listeners.Add<OnPlayerInfoIsChange>(change => Show(change.playerInfo));
        StringTables.Changed += ShowCurrent;
        ShowCurrent();
    }

    void ShowCurrent() => Show(Containers.Get<RuntimePlayerInfoScriptable>().Data);

    void Show(PlayerInfoData player) => text.Content = Of(player.username);

    /// <summary>What somebody is called; who has no name yet is a stranger.</summary>
    public static string Of(string username) => username.Length > 0 ? username : StringTables.Get(Texts.Base, "nameless");

    protected override void OnDisabled()
    {
        StringTables.Changed -= ShowCurrent;
        listeners.RemoveAll();
    }
}
