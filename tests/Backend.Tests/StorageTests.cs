/*
 * Checks the file storage in a data folder and the secure storage for protobuf messages. File
 * operations report through their results: 0 for success, and -1 or null with an Error line for a
 * refused key.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.LocalStorage;

namespace Lexora.Backend.Tests;

public sealed class StorageTests : BackendTest
{
    [Fact]
    public void Storage_saves_each_key_in_a_separate_file()
    {
        var storage = new ApplicationScopeStorage(DataFolder);

        // A key that was never saved gives an empty array; null is kept for failures.
        Assert.Equal([], storage.LoadAsBytes("id")!);
        Assert.Equal(0, storage.Save("id", [1, 2]));
        Assert.Equal(0, storage.Save("id", [3]));
        Assert.Equal([3], storage.LoadAsBytes("id")!);
        Assert.Equal([Path.Combine(DataFolder, "id.bin")], Directory.GetFiles(DataFolder));
        Assert.Equal(0, storage.Delete("id"));
        // Deleting a missing file also counts as success, so Delete can be repeated.
        Assert.Equal(0, storage.Delete("id"));
        Assert.Equal([], storage.LoadAsBytes("id")!);
        Assert.Empty(Lines);
    }

    [Theory]
    [InlineData("../id")]
    [InlineData("/tmp/id")]
    [InlineData(@"deep\id")]
    [InlineData("C:id")]
    public void Storage_key_cannot_access_files_outside_of_the_data_folder(string key)
    {
        var storage = new ApplicationScopeStorage(DataFolder);

        Assert.Equal(-1, storage.Save(key, [1]));
        Assert.Null(storage.LoadAsBytes(key));
        Assert.Equal(-1, storage.Delete(key));
        // Each of the three refused operations logs one error.
        Assert.Equal(3, Lines.Count(line => line.StartsWith("Error [AppScopeStorage]", StringComparison.Ordinal)));
    }

    [Fact]
    public void Protobuf_messages_can_be_saved_to_and_loaded_from_the_secure_storage()
    {
        var storage = Sdk.SecureStorage;

        storage.Save("time", new Timestamp { Seconds = 5 });

        Assert.Equal(5, storage.LoadAsProto(Timestamp.Parser, "time")!.Seconds);
        // The message is stored in its plain protobuf encoding, a tag byte followed by the value
        // 5.
        Assert.Equal([8, 5], storage.LoadAsBytes("time"));
        Assert.Null(storage.LoadAsProto(Timestamp.Parser, "other"));
    }
}
