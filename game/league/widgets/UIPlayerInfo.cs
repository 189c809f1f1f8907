namespace Vantor.UI;

/// <summary>Name and face of a player.</summary>
public class UIPlayerInfo : Component
{
    public Text userNameText = null!;
    public Image userIcon = null!;

    public void Fill(PlayerInfoBaseData info)
    {
        userNameText.Content = info.username.Length > 0 ? info.username : StringTables.Get(Texts.Base, "nameless");
        userIcon.Picture = Icons.Portrait($"player_character{info.avatarIndex}");
    }
}
