namespace Vantor.UI;

/// <summary>Greys out a power-up until the player's level allows it, and shows the required level.</summary>
public class PowerUpUnlockByLevel : Component
{
    static readonly Colour grey = new(0.5f, 0.5f, 0.5f);

    public List<Graphic> grayableImages = [];
    public SceneObject lockIcon = null!, buttonsGroup = null!;
    public Text feedbackLockedText = null!;

    public void Fill(PowerUpBase powerUp)
    {
        var isUnlocked = powerUp.HasLevelToUnlock;
        lockIcon.SetActive(!isUnlocked);
        buttonsGroup.SetActive(isUnlocked);
        grayableImages.ForEach(image => image.Tint = isUnlocked ? Colour.White : grey);
        feedbackLockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, "from_level"), powerUp.GetConfig().unlockLevel);
    }
}
