namespace Vantor.Server;

sealed class TradingLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Pawnshop, 0, static fact => fact is FindSold),
        new(TutorialStageType.FleaMarket, 8, static fact => fact is BargainStruck),
    ];

    public IEnumerable<FreeUse> FreeUses => [new(TutorialFreeChargeType.PawnshopHurryUp, TutorialStageType.Pawnshop, EndpointType.PostPawnshopHurryUpOffer)];
}
