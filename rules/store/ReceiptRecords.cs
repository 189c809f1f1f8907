namespace Vantor.Web;

/// <summary>Asks the server whether the receipt for a purchase is valid.</summary>
public class GoogleReceiptRequest
{
    public string product_id = "";
    public GoogleOvReceipt receipt = new();
    public ExtraLogInfo? extraLogInfo;
}

public class GoogleOvReceipt
{
    /// <summary>The details of the purchase, as the platform has sent them.</summary>
    public string data = "";
}

public class ReceiptResponse
{
    public bool valid;

    /// <summary>True if the purchase was only a test without real money.</summary>
    public bool test;
}
