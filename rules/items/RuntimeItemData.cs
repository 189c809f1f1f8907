using System.Text.Json.Serialization;
using Vantor.SettingsData;

namespace Vantor.RuntimeData;

/// <summary>One item that somebody owns.</summary>
public class RuntimeItemData
{
    /// <summary>The very item; the kind is <see cref="itemConfigId"/>.</summary>
    public string playerItemId = "";
    public string itemConfigId = "";
    public DateTime acquisitionDate;
    public ItemState state;
    public AppraisalStatus appraisalStatus = AppraisalStatus.NONE;

    /// <summary>What it sells for.</summary>
    public int price;

    /// <summary>0 until it has been computed.</summary>
    public int networth;
    public bool isTrash;
    public bool isBox;
    public bool isNew;

    /// <summary>Already counted in this week's league.</summary>
    public bool leagueUsed;

    /// <summary>What the player was told at the inspection.</summary>
    [JsonIgnore] public int? estimatedPrice;

    /// <summary>The kind, looked up by its id.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;

    /// <summary>Placed in the first auction of a new player.</summary>
    [JsonIgnore] public bool ftueItem;
}
