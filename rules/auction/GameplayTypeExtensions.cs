namespace Vantor.SettingsData;

/// <summary>Lists the power-ups that are available in each kind of auction.</summary>
public static class GameplayTypeExtensions
{
    static readonly Dictionary<GameplayType, string[]> powerUpIds = new()
    {
        [GameplayType.CLASSIC] = ["kick", "calculator", "scOffer"],
        [GameplayType.SPECIAL] = ["kick", "calculator", "scOffer"],
        [GameplayType.DUTCH] = ["expellerBoot", "wallet"],
        [GameplayType.BIG_5] = ["kickBig5", "scOfferBig5"],
        [GameplayType.GUESS_THE_PRICE] = ["minusTwo", "expertTip", "swap", "retry"],
    };

    extension(GameplayType type)
    {
        public IReadOnlyList<string> AvailablePowerUpIds => powerUpIds.GetValueOrDefault(type) ?? [];
    }
}
