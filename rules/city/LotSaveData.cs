namespace Vantor.RuntimeData;

/// <summary>A lot that the player owns.</summary>
public class LotSaveData
{
    public string lotConfigId = "";
    public LotStatus lotStatus;
    public DateTime? endDateTime;
}
