namespace Vantor.UI;

/// <summary>Shows the name and emblem of a division.</summary>
public class UIDivisionLeague : Component
{
    public Image? divisionIcon;
    public Text? divisionNameText;

    public DivisionData? currentDivision { get; private set; }

    /// <summary>Shows a division. Some pages show only its name or only its emblem.</summary>
    public void Fill(DivisionData? division)
    {
        currentDivision = division;
        if (division is null)
            return;

        divisionNameText?.Content = HelperCore.GetLocalizedDivisionName(division.id);
        divisionIcon?.Picture = GetEmblem(division);
    }

    public static Picture? GetEmblem(DivisionData division) => Icons.GetModelPicture($"division_{division.id}");
}
