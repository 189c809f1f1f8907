namespace Vantor.RuntimeData;

/// <summary>A building that produces income, or a square whose statue produces net worth.</summary>
public class CityIncomeData(BuildingSaveData buildingSaveData, SquareStatueSaveData? squareStatueSaveData = null)
{
    public readonly BuildingSaveData buildingSaveData = buildingSaveData;
    public readonly SquareStatueSaveData? squareStatueSaveData = squareStatueSaveData;

    public bool isStatue => squareStatueSaveData is not null;

    public bool CanCollect(DateTime now) => isStatue ? buildingSaveData.CheckCanCollectStatue(now) : buildingSaveData.CanCollect(now);
}
