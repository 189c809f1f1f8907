namespace Vantor.UI;

/// <summary>A line of a list that shows how much experience the player got from one source, such as the profit.</summary>
public class AuctionExperienceDetailView : Component
{
    const string LABEL_KEY_FORMAT = "results_xp_factor_{0}", LABEL_FORMAT = "{0} x {1}", VALUE_FORMAT = "{0} <size=65%>xp</size>", ZERO_STRING = "-";

    /// <summary>The sources of experience that are shown without a count.</summary>
    static readonly HashSet<AuctionExperienceFactor> DONT_SHOW_COUNT = [AuctionExperienceFactor.BASE, AuctionExperienceFactor.PROFIT];

    public Text labelText = null!, valueText = null!;

    public static AuctionExperienceDetailView Build(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingM, name: "experience").CentreChildrenVertically();
        return row.Add<AuctionExperienceDetailView>(view =>
        {
            view.labelText = row.AddEmptyText(Theme.Body);
            view.labelText.Object.SetSize(grow: 1);
            view.valueText = row.AddEmptyText(Theme.Number);
        });
    }

    public void Fill(AuctionExperienceDetail detail)
    {
        var labelKey = string.Format(CultureInfo.InvariantCulture, LABEL_KEY_FORMAT, detail.factor);
        var label = StringTables.Get(TextTables.Auction, labelKey);
        var hasCount = !DONT_SHOW_COUNT.Contains(detail.factor);
        labelText.Content = hasCount ? string.Format(CultureInfo.InvariantCulture, LABEL_FORMAT, label, detail.amount) : label;
        valueText.Content = detail.experience == 0 ? ZERO_STRING : string.Format(CultureInfo.InvariantCulture, VALUE_FORMAT, detail.experience);
    }
}
