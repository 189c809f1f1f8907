namespace Vantor.UI;

/// <summary>Name and face of a player.</summary>
public class UIPlayerInfo : Component
{
    public Text userNameText = null!;
    public Image userIcon = null!;

    public void Fill(PlayerInfoBaseData info)
    {
        userNameText.Content = PlayerName.Of(info.username);
        userIcon.Picture = Icons.Portrait($"player_character{info.avatarIndex}");
    }
}
