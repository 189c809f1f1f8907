namespace Vantor.UI;

/// <summary>Shows the player's name, or a default name if the player hasn't chosen one.</summary>
public class PlayerNameText : Component
{
    public Text text = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        listeners.Add<OnPlayerInfoIsChange>(change => ShowName(change.playerInfo));
        StringTables.TextsChanged += ShowOwnName;
        ShowOwnName();
    }

    void ShowOwnName() => ShowName(GameData.Get<RuntimePlayerInfoScriptable>().Data);

    void ShowName(PlayerInfoData player) => text.Content = GetDisplayName(player.username);

    /// <summary>Returns a player's name, or the default name if it is empty.</summary>
    public static string GetDisplayName(string username) => username.Length > 0 ? username : StringTables.Get(TextTables.Common, "nameless");

    protected override void OnDisabled()
    {
        StringTables.TextsChanged -= ShowOwnName;
        listeners.RemoveAll();
    }
}
