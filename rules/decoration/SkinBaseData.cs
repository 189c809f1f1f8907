namespace Vantor.RuntimeData;

public class SkinBaseData
{
    public string skinConfigId = "";
}
