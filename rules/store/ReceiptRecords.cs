namespace Vantor.Web;

/// <summary>Asks whether a receipt is genuine.</summary>
public class GoogleReceiptRequest
{
    public string product_id = "";
    public GoogleOvReceipt receipt = new();
    public ExtraLogInfo? extraLogInfo;
}

public class GoogleOvReceipt
{
    /// <summary>The purchase as the platform describes it.</summary>
    public string data = "";
}

public class ReceiptResponse
{
    public bool valid;

    /// <summary>No real money was paid.</summary>
    public bool test;
}
