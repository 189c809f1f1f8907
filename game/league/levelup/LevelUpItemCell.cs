namespace Vantor;

/// <summary>Shows a building or feature that a new player level has unlocked, or a building that can now be upgraded.</summary>
public class LevelUpItemCell : Component
{
    const string UPGRADE_LOCALIZATION_KEY = "upgrade", LEVEL_AMOUNT_LOCALIZATION_KEY = "level_amount";

    public Image icon = null!;
    public Text? textName, textLevelUpgrade;

    AddressableAsset<Picture>? loadedIcon;

    public async Task Initialize(LevelUpItem levelUpItem)
    {
        textName?.Content = levelUpItem.name;
        textLevelUpgrade?.Content = $"{StringTables.Get(TextTables.Common, UPGRADE_LOCALIZATION_KEY)} {TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_LOCALIZATION_KEY), levelUpItem.levelUpgrade)}";
        loadedIcon = levelUpItem.iconAsset;
        if (loadedIcon is not null && await loadedIcon.Load() is { } picture && !IsDestroyed)
            icon.Picture = picture;
    }

    protected override void OnDestroyed()
    {
        loadedIcon?.Dispose();
        loadedIcon = null;
    }
}
