namespace Vantor.UI;

/// <summary>Shows the name and portrait of a player.</summary>
public class UIPlayerInfo : Component
{
    public Text userNameText = null!;
    public Image userIcon = null!;

    public void Fill(PlayerInfoBaseData info)
    {
        userNameText.Content = PlayerNameText.GetDisplayName(info.username);
        userIcon.Picture = Icons.GetModelPicture($"player_character{info.avatarIndex}");
    }
}
