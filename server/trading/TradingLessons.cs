namespace Vantor.Server;

sealed class TradingLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Pawnshop, 0, static playerEvent => playerEvent is FindSold),
        new(TutorialStageType.FleaMarket, 8, static playerEvent => playerEvent is BargainStruck),
    ];

    public IEnumerable<FreeUse> FreeUses => [new(TutorialFreeChargeType.PawnshopHurryUp, TutorialStageType.Pawnshop, EndpointType.PostPawnshopHurryUpOffer)];
}
