namespace Vantor;

/// <summary>Shows a building or feature that a new player level has unlocked, or a building that can now be upgraded.</summary>
public class LevelUpItemCell : Component
{
    const string UPGRADE_LOCALIZATION_KEY = "upgrade", LEVEL_AMOUNT_LOCALIZATION_KEY = "level_amount";

    public Image icon = null!;
    public Text? textName, textLevelUpgrade;

    /// <summary>The picture of the building or feature. It is released when this cell is destroyed.</summary>
    AddressableAsset<Picture>? loadedIcon;

    /// <summary>Shows a building or feature. Its picture appears when it is loaded.</summary>
    public async Task Initialize(LevelUpItem levelUpItem)
    {
        textName?.Content = levelUpItem.name;

        // only the cells for possible upgrades have this text
        textLevelUpgrade?.Content = GetUpgradeText(levelUpItem.levelUpgrade);
        loadedIcon = levelUpItem.iconAsset;
        if (loadedIcon is null)
            return;

        var picture = await loadedIcon.Load();
        if (picture is not null && !IsDestroyed)
            icon.Picture = picture;
    }

    /// <summary>Returns the text that says up to which level a building can now be upgraded.</summary>
    static string GetUpgradeText(int level)
    {
        var levelText = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_LOCALIZATION_KEY), level);
        return $"{StringTables.Get(TextTables.Common, UPGRADE_LOCALIZATION_KEY)} {levelText}";
    }

    protected override void OnDestroyed()
    {
        loadedIcon?.Dispose();
        loadedIcon = null;
    }
}
