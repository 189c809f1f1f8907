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

        var networthIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH);
        var networth = room.CalculateItemNetworth(item, gallery.nwBenefit);
        var arrow = HelperConvertAndFormat.GetTextIcon(EnumIcons.UP);
        networthText.Content = hasBonus
            ? TextFormat.FillPlaceholders(FORMAT_NETWORTH_WITH_BONUS, networthIcon, networth, arrow)
            : TextFormat.FillPlaceholders(FORMAT_NETWORTH, networthIcon, networth);

        bonusObject.SetActive(hasBonus);
        var bonusPercentage = HelperGallery.FormatBonusPercentage(multiplier);
        bonusText.Content = HelperConvertAndFormat.FormatPercent($"+{bonusPercentage}");
    }
}
