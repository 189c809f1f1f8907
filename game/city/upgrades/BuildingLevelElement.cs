namespace Vantor.UI;

/// <summary>Shows a level of a building: its picture and its number.</summary>
public class BuildingLevelElement : Component
{
    const string LEVEL_AMOUNT_KEY_LOCATION = "level_amount";

    public Image icon = null!;
    public Text text = null!;

    /// <summary>Arrow from the previous level to this one; null for a level that is shown alone.</summary>
    public SceneObject? arrow;

    AddressableAsset<Picture>? loadedIcon;

    /// <summary>Address of the picture that is shown or being loaded; empty for none.</summary>
    string shownAddress = "";

    /// <summary>Shows a level; null hides the element.</summary>
    public void Show(BuildingData? levelData)
    {
        Object.SetActive(levelData is not null);
        arrow?.SetActive(levelData is not null);
        if (levelData is not null)
            FillLevel(levelData).Forget();
    }

    /// <summary>Shows the number of a level and loads its picture. Levels with the same model also share their picture.</summary>
    public async Task FillLevel(BuildingData levelData)
    {
        text.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY_LOCATION), levelData.level);
        if (shownAddress == levelData.addressableId)
            return;

        shownAddress = levelData.addressableId;
        // also releases the previous picture
        var newIcon = await HelperCity.LoadIcon(shownAddress, icon, previous: loadedIcon);
        var wasHiddenMeanwhile = !IsActiveAndEnabled;
        if (wasHiddenMeanwhile)
            newIcon.Dispose();
        else
            loadedIcon = newIcon;
    }

    protected override void OnDisabled()
    {
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
        shownAddress = "";
    }
}
