namespace Vantor;

/// <summary>The income of a building: it produces an amount every timeMin minutes, until timeCapMin is reached.</summary>
public class CollectData
{
    public float amount;
    public CurrencyType collectType;
    public float timeMin;

    /// <summary>The number of minutes after which the building produces nothing more until the player collects the income.</summary>
    public float timeCapMin;
}
