namespace Vantor.RuntimeData;

/// <summary>One source of income: a building, or a square with its statue.</summary>
public class CityIncomeData(BuildingSaveData buildingSaveData, SquareStatueSaveData? squareStatueSaveData = null)
{
    public readonly BuildingSaveData buildingSaveData = buildingSaveData;
    public readonly SquareStatueSaveData? squareStatueSaveData = squareStatueSaveData;

    public bool isStatue => squareStatueSaveData is not null;

    public bool CanCollect(DateTime now) => isStatue ? buildingSaveData.CheckCanCollectStatue(now) : buildingSaveData.CanCollect(now);
}
