namespace Vantor.UI;

/// <summary>Shows a player's place and score in the league, and with how many items the player takes part.</summary>
public class UIPlayerLeague : Component
{
    const string ITEMS_LOCALIZATION_FORMAT = "items", formatNetworth = "N0", MISSING_FORMAT = "<color=red>{0}</color>";

    public UIPlayerInfo? playerInfoUI;
    public Text? positionText, networthText, amountItemsText;
    public Image? allocationIcon;

    static readonly Dictionary<PlayerLeagueAllocation, string> allocationIcons = new()
    {
        [PlayerLeagueAllocation.UP] = "up",
        [PlayerLeagueAllocation.STAY] = "stays",
        [PlayerLeagueAllocation.DOWN] = "down",
    };

    /// <summary>Shows an entry of the league's ranking. Each page has only some of the texts and pictures.</summary>
    /// <param name="settings">Needed for the text with the number of items. Without them, this text stays as it is.</param>
    /// <param name="scoreFormat">A text with {0} in the place of the score. null shows only the score.</param>
    public void Fill(PlayerLeagueRankingData? entry, SettingsLeagueData? settings, string? scoreFormat = null)
    {
        if (entry is null)
            return;

        playerInfoUI?.Fill(entry.playerInfo);
        positionText?.Content = $"{entry.position}";

        // the score is the net worth of the player's items, with this week's bonus
        networthText?.Content = GetNetworthString(entry.score, scoreFormat);

        if (settings is not null)
            amountItemsText?.Content = GetItemCountText(entry.items.Count, maxItems: settings.scoreItemAmount);

        // an arrow says whether the player would rise to the next division, stay, or fall to the previous one
        if (allocationIcon is not null && allocationIcons.TryGetValue(entry.nextAllocation, out var icon))
            allocationIcon.Picture = Icons.Get(icon);
    }

    /// <summary>Returns the number of items with which the player takes part. The text is red if the player could take part with more of them.</summary>
    static string GetItemCountText(int itemCount, int maxItems)
    {
        var textFormat = StringTables.Get(TextTables.League, ITEMS_LOCALIZATION_FORMAT);
        var text = TextFormat.FillPlaceholders(textFormat, itemCount, maxItems);
        return itemCount < maxItems ? TextFormat.FillPlaceholders(MISSING_FORMAT, text) : text;
    }

    /// <param name="format">A text with {0} in the place of the score. null returns only the score.</param>
    public static string GetNetworthString(int score, string? format)
    {
        var scoreText = score.ToString(formatNetworth);
        return string.IsNullOrEmpty(format) ? scoreText : TextFormat.FillPlaceholders(format, scoreText);
    }
}
