namespace Vantor.RuntimeData;

/// <summary>What others see of a player.</summary>
public class PlayerInfoData : PlayerInfoBaseData;
