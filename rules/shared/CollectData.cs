namespace Vantor;

/// <summary>The income of a building: an amount every few minutes, stored up to a cap.</summary>
public class CollectData
{
    public float amount;
    public CurrencyType collectType;
    public float timeMin;

    /// <summary>The minutes of income that are stored at most.</summary>
    public float timeCapMin;
}
