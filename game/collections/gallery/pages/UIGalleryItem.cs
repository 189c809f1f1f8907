namespace Vantor.UI;

/// <summary>Shows the net worth that an item has in the current room, and the bonus that the room adds to it.</summary>
public class UIGalleryItem : Component
{
    /// <summary>The icon of the net worth and a number; with a bonus, the number is green, and an arrow follows.</summary>
    const string FORMAT_NETWORTH = "<size=+120%>{0}</size>{1}", FORMAT_NETWORTH_WITH_BONUS = "<size=+120%>{0}</size><color=#8CED15>{1}</color> {2}";

    public Text networthText = null!, bonusText = null!;
    public SceneObject bonusObject = null!;

    public void Fill(RuntimeItemData item)
    {
        if (GameData.Galleries.selectedGallery is not { } gallery)
            return;
        if (gallery.GetCurrentRoom() is not { } room)
            return;

        var multiplier = room.CalculateMultiplier(item);
        var hasBonus = multiplier > 1;
        networthText.Content = TextFormat.FillPlaceholders(hasBonus ? FORMAT_NETWORTH_WITH_BONUS : FORMAT_NETWORTH,
            HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH),
            room.CalculateItemNetworth(item, gallery.nwBenefit),
            HelperConvertAndFormat.GetTextIcon(EnumIcons.UP));
        bonusObject.SetActive(hasBonus);
        bonusText.Content = HelperConvertAndFormat.FormatPercent($"+{HelperGallery.FormatBonusPercentage(multiplier)}");
    }
}
