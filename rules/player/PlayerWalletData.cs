using System.Text.Json.Serialization;

namespace Vantor.RuntimeData;

/// <summary>A player's currencies and materials.</summary>
public class PlayerWalletData
{
    [JsonPropertyName("SC")] public int sc;

    /// <summary>The part of <see cref="sc"/> that the server has yet to confirm.</summary>
    public int tempSC;
    [JsonPropertyName("HC")] public int hc;

    /// <summary>The part of <see cref="hc"/> that the server has yet to confirm.</summary>
    public int tempHC;
    [JsonPropertyName("ENERGY")] public int energy;
    public DateTime? nextWinEnergy;
    public bool energyTimerActive;
    [JsonPropertyName("BUS_TICKET")] public int busTicket;
    public DateTime? nextWinTicket;
    [JsonPropertyName("SOCIAL_COIN")] public int socialCoin;
    [JsonPropertyName("POWER_UP_KICK")] public int powerUpKick;
    [JsonPropertyName("POWER_UP_CALCULATOR")] public int powerUpCalculator;
    [JsonPropertyName("POWER_UP_WALLET")] public int powerUpWallet;
    public bool hasDisabledInterstitials;
    public BuildMaterialsData materialsWallet = new();
    public PiggyBankData piggyBank = new();
}
